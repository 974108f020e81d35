import { Capacitor, SystemBars, SystemBarsStyle, SystemBarType } from '@capacitor/core';
import { StatusBar, Style } from '@capacitor/status-bar';

/** Clock and battery stand on the app's dark bar, also where the system prefers light colours. */
export async function lightenStatusBar(): Promise<void> {
  if (!Capacitor.isNativePlatform()) return;
  await StatusBar.setStyle({ style: Style.Dark });
  // Android's shell sets its own idea of the style again whenever the device is turned.
  if (Capacitor.getPlatform() === 'android') {
    await SystemBars.setStyle({ style: SystemBarsStyle.Dark, bar: SystemBarType.StatusBar });
  }
}
