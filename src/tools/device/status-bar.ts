import { Capacitor, SystemBars, SystemBarsStyle, SystemBarType } from '@capacitor/core';
import { StatusBar, Style } from '@capacitor/status-bar';

/** In Android's older web views the page begins below the status bar, which then has the system's own ground. */
const FIRST_BEHIND_STATUS_BAR = 140;

/** Clock and battery stand on the app's dark bar, also where the system prefers light colours. */
export async function lightenStatusBar(): Promise<void> {
  if (!Capacitor.isNativePlatform()) return;
  const [, webView] = /Chrome\/(\d+)/.exec(navigator.userAgent) ?? [];
  if (Number(webView) < FIRST_BEHIND_STATUS_BAR) return;
  await StatusBar.setStyle({ style: Style.Dark });
  // Workaround (@capacitor/android 8.6): a turn of the device resets the style. Without this, the clock is dark then.
  if (Capacitor.getPlatform() === 'android') {
    await SystemBars.setStyle({ style: SystemBarsStyle.Dark, bar: SystemBarType.StatusBar });
  }
}
