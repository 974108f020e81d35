import { Capacitor } from '@capacitor/core';
import { StatusBar, Style } from '@capacitor/status-bar';

export async function useDefaultStatusBar(): Promise<void> {
  if (Capacitor.isNativePlatform()) await StatusBar.setStyle({ style: Style.Default });
}
