import { Capacitor } from '@capacitor/core';
import { TextZoom } from '@capacitor/text-zoom';

/**
 * The text size that the user set for the device, in percent. The web view stays at 100, so that the
 * size acts only where the app applies it.
 */
export async function takeOverTextZoom(): Promise<number> {
  if (!Capacitor.isNativePlatform()) return 100;
  const { value } = await TextZoom.getPreferred();
  await TextZoom.set({ value: 1 });
  return Math.round(value * 100);
}
