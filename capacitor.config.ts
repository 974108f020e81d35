import type { CapacitorConfig } from '@capacitor/cli';

const config = {
  appId: 'com.kolvane.fieldclient',
  appName: 'Kolvane',
  webDir: 'dist',
  plugins: {
    // The installation answers no cross-origin requests, so server calls go through the native side.
    CapacitorHttp: { enabled: true },
    // Start-up hides it when the first screen stands.
    SplashScreen: { launchAutoHide: false },
    CapacitorSQLite: {
      iosDatabaseLocation: 'Library/CapacitorDatabase',
      iosIsEncryption: false,
      androidIsEncryption: false,
    },
  },
} satisfies CapacitorConfig;

export default config;
