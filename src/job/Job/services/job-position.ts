import { isNullOrUndefined } from '@/tools/values';
import type { JobEntity } from '../model/job.entity';

/** Sines and cosines of a position, with which SQL ranks jobs by nothing but products and sums. */
export interface PositionFactors {
  latitudeSIN: number;
  latitudeCOS: number;
  longitudeSIN: number;
  longitudeCOS: number;
}

/** Takes degrees. */
export function calculateCoordinatesSINCOS(latitude: number, longitude: number): PositionFactors {
  const [phi, lambda] = [latitude, longitude].map((degrees) => degrees * (Math.PI / 180));
  return {
    latitudeSIN: Math.sin(phi),
    latitudeCOS: Math.cos(phi),
    longitudeSIN: Math.sin(lambda),
    longitudeCOS: Math.cos(lambda),
  };
}

/** The job's own position counts, else its component's; without either the stored factors stay. */
export function updateGpsGeometricData(job: JobEntity): void {
  const position =
    pairOf(job.gpsLatitude, job.gpsLongitude) ??
    pairOf(job.componentGPSLatitude, job.componentGPSLongitude);
  if (!position) return;
  const factors = calculateCoordinatesSINCOS(...position);
  job.gpsLatitudeSIN = factors.latitudeSIN;
  job.gpsLatitudeCOS = factors.latitudeCOS;
  job.gpsLongitudeSIN = factors.longitudeSIN;
  job.gpsLongitudeCOS = factors.longitudeCOS;
}

/** The cosine of the angle between two places, seen from the earth's centre: 1 at the position itself. */
export function getPointDistance(position: PositionFactors, job: JobEntity): number {
  const { latitudeSIN, latitudeCOS, longitudeSIN, longitudeCOS } = position;
  const longitude =
    longitudeSIN * (job.gpsLongitudeSIN ?? 0) + longitudeCOS * (job.gpsLongitudeCOS ?? 0);
  return (
    latitudeSIN * (job.gpsLatitudeSIN ?? 0) + latitudeCOS * (job.gpsLatitudeCOS ?? 0) * longitude
  );
}

function pairOf(
  latitude: number | null | undefined,
  longitude: number | null | undefined,
): [number, number] | undefined {
  return isNullOrUndefined(latitude) || isNullOrUndefined(longitude)
    ? undefined
    : [latitude, longitude];
}
