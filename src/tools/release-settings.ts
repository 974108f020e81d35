/** What whoever publishes the app sets before a release. */
export const releaseSettings = {
  /**
   * The address (DSN) of the project that receives the crash reports of production builds.
   * Without one nothing leaves the device, and errors show in the console only. Apple wants to read of
   * such reports in native/ios/PrivacyInfo.xcprivacy.
   */
  crashReportEndpoint: '',

  /** Where an outdated app sends its user for the next one, by brand. */
  storeAddresses: {
    KOLVANE: {
      android: 'https://www.kolvane.example/app/android',
      ios: 'https://www.kolvane.example/app/ios',
    },
    PELMORA: {
      android: 'https://www.pelmora.example/app/android',
      ios: 'https://www.pelmora.example/app/ios',
    },
  },
};
