import { SplashScreen } from '@capacitor/splash-screen';

export function hideSplashScreen(): Promise<void> {
  return SplashScreen.hide();
}
