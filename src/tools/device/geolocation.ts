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
}): Promise<DevicePosition> {
  const { coords } = await Geolocation.getCurrentPosition(options);
  return coords;
}
