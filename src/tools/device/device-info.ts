import { Capacitor } from '@capacitor/core';
import { Device } from '@capacitor/device';

export interface DeviceInfo {
  osVersion: string;
  manufacturer: string;
  model: string;
  platform: string;
  /** Version of the system's web view, in which the app runs. */
  webViewVersion: string;
}

/** A browser knows none of this for sure, so there it is empty. */
export async function readDeviceInfo(): Promise<Partial<DeviceInfo>> {
  return Capacitor.isNativePlatform() ? Device.getInfo() : {};
}
