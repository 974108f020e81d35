import { KeepAwake } from '@capacitor-community/keep-awake';

/** Keeps the screen on. What it accompanies matters more, so a refusal is only logged. */
export async function keepAwake(): Promise<void> {
  await attempt(() => KeepAwake.keepAwake());
}

export async function allowSleep(): Promise<void> {
  await attempt(() => KeepAwake.allowSleep());
}

async function attempt(request: () => Promise<void>): Promise<void> {
  try {
    if ((await KeepAwake.isSupported()).isSupported) await request();
  } catch (error) {
    console.warn('The screen may go dark while the app is working.', error);
  }
}
