import { Capacitor } from '@capacitor/core';
import { Geolocation } from '@capacitor/geolocation';

export interface DevicePosition {
  latitude: number;
  longitude: number;
  /** Radius of uncertainty in metres. */
  accuracy: number;
}

/** Fails when the user refuses it, and when no position is found in time. Both times are milliseconds. */
export async function readPosition(options: {
  timeout: number;
  maximumAge: number;
  /** Android asks for, and gives, a place that is up to two kilometres away without this. */
  enableHighAccuracy: boolean;
}): Promise<DevicePosition> {
  // An iPhone needs some ten seconds for its best answer, and gives none before.
  const isSlow = options.enableHighAccuracy && Capacitor.getPlatform() === 'ios';
  const timeout = isSlow ? 3 * options.timeout : options.timeout;
  const { coords } = await Geolocation.getCurrentPosition({ ...options, timeout });
  return coords;
}
