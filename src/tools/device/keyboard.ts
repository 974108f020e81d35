import { Capacitor } from '@capacitor/core';
import { Keyboard } from '@capacitor/keyboard';

/** A desktop browser has no keyboard on its screen, so nothing ever closes there. */
export async function onKeyboardClosing(handler: () => void): Promise<void> {
  if (Capacitor.isNativePlatform()) await Keyboard.addListener('keyboardWillHide', handler);
}

/** Tells whether the keyboard takes its part of the screen, until the returned function is called. */
export function watchKeyboard(handler: (isShown: boolean) => void): () => void {
  if (!Capacitor.isNativePlatform()) return () => undefined;
  const listeners = [
    Keyboard.addListener('keyboardWillShow', () => handler(true)),
    Keyboard.addListener('keyboardDidHide', () => handler(false)),
  ];
  return () => {
    for (const listener of listeners) void listener.then((each) => each.remove());
  };
}

/** The bar with the previous, next and done keys; only iOS has one. */
export async function showKeyboardAccessoryBar(): Promise<void> {
  if (Capacitor.getPlatform() === 'ios') {
    await Keyboard.setAccessoryBarVisible({ isVisible: true });
  }
}
