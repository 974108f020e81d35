import { App } from '@capacitor/app';
import { Capacitor } from '@capacitor/core';

/** The system's question comes a moment after the request that has led to it. */
const QUESTION_COMES_WITHIN = 500;

/** An iPhone lets an app into the network around it only when the user allows it, and refuses all else without a word. */
export function needsPermission(): boolean {
  return Capacitor.getPlatform() === 'ios';
}

/** Whether the system is just asking the user for it; waits for his answer. */
export async function waitForPermission(): Promise<boolean> {
  if (!needsPermission()) return false;
  let goOn: () => void;
  const answered = new Promise<void>((resolve) => (goOn = resolve));
  const listener = await App.addListener('appStateChange', ({ isActive }) => isActive && goOn());
  try {
    await new Promise((resolve) => setTimeout(resolve, QUESTION_COMES_WITHIN));
    if ((await App.getState()).isActive) return false;
    await answered;
    return true;
  } finally {
    await listener.remove();
  }
}
