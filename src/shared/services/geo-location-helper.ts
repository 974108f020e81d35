import { inject, Injectable, LOCALE_ID } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { type DevicePosition, readPosition } from '@/tools/device/geolocation';
import { openInSystem } from '@/tools/device/open-address';
import { AlertService } from './alert.service';
import { PlatformService } from './platform.service';

const EARTH_RADIUS_IN_KM = 6371;
/** In metres. Users may allow an app their approximate place alone, which is farther off. */
const STILL_PRECISE = 1000;

export type Coordinates = DevicePosition;

/** A loading overlay that the caller has made. */
interface LoadingOverlay {
  present(): Promise<void>;
  dismiss(): Promise<unknown>;
}

/** Reads the device's position, opens positions in the map app and writes distances. */
@Injectable({ providedIn: 'root' })
export class GeoLocationHelper {
  private readonly platform = inject(PlatformService);
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);
  private readonly locale = inject(LOCALE_ID);

  /** Fails with a text for the user when no position can be had. Both times are milliseconds. */
  async getCoordinates(
    load?: LoadingOverlay,
    maximumAge = 0,
    timeout = 10_000,
  ): Promise<Coordinates> {
    const shown = load?.present();
    // Who takes no older position is going to store it.
    const enableHighAccuracy = maximumAge === 0;
    try {
      const { latitude, longitude, accuracy } = await readPosition({
        maximumAge,
        timeout,
        enableHighAccuracy,
      });
      if (enableHighAccuracy && accuracy > STILL_PRECISE) throw new Error('Too far off to store.');
      return {
        latitude: this.roundToDecimals(latitude, 6),
        longitude: this.roundToDecimals(longitude, 6),
        accuracy,
      };
    } catch {
      throw new Error(this.translate.instant('Job.LocationServicesDisabled') as string);
    } finally {
      // An overlay that is still coming up cannot be closed yet.
      await shown;
      await load?.dismiss();
    }
  }

  navigate(
    latitude: number | null | undefined,
    longitude: number | null | undefined,
    label: string,
  ): void {
    if (latitude == null || longitude == null) {
      this.alerts.showError(this.translate.instant('Job.InvalidCoordinates') as string);
      return;
    }
    const position = `${latitude},${longitude}`;
    if (this.platform.isIOS()) {
      openInSystem(`maps://?q=${position}`);
    } else if (this.platform.isAndroid()) {
      openInSystem(`geo://${position}?q=${position}(${encodeURIComponent(label)})`);
    } else if (this.platform.isDesktop()) {
      openInSystem(`https://www.openstreetmap.org/search?query=${encodeURIComponent(position)}`);
    }
  }

  getFormattedDistanceMetric(distanceInMeters: number | null | undefined): string {
    if (distanceInMeters == null) return '0 km';
    if (distanceInMeters >= 1000) return `${this.write(distanceInMeters / 1000)} km`;
    return `${distanceInMeters < 1 ? 0 : this.write(distanceInMeters)} m`;
  }

  /** A point distance is the cosine of the angle between two places, seen from the earth's centre. */
  getPointDistanceInMeters(pointDistance: number | null | undefined): number {
    // Rounding can lead beyond what a cosine can be.
    return Math.acos(Math.max(-1, Math.min(pointDistance ?? 1, 1))) * EARTH_RADIUS_IN_KM * 1000;
  }

  getFormattedPointDistance(pointDistance: number | null | undefined): string {
    return this.getFormattedDistanceMetric(this.getPointDistanceInMeters(pointDistance));
  }

  private roundToDecimals(value: number, numberOfDecimals: number): number {
    const factor = 10 ** numberOfDecimals;
    return Math.round(value * factor) / factor;
  }

  private write(value: number): string {
    return value.toLocaleString(this.locale, { maximumFractionDigits: 2, useGrouping: false });
  }
}
