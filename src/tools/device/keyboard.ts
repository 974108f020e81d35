import { Capacitor } from '@capacitor/core';
import { Keyboard } from '@capacitor/keyboard';

/** A desktop browser has no keyboard on its screen, so nothing ever closes there. */
export async function onKeyboardClosing(handler: () => void): Promise<void> {
  if (Capacitor.isNativePlatform()) await Keyboard.addListener('keyboardWillHide', handler);
}

/** The bar with the previous, next and done keys; only iOS has one. */
export async function showKeyboardAccessoryBar(): Promise<void> {
  if (Capacitor.getPlatform() === 'ios') {
    await Keyboard.setAccessoryBarVisible({ isVisible: true });
  }
}
