import { writeDate } from '@/shared/pipes/date-text.pipe';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import type { Coordinates } from '@/shared/services/geo-location-helper';
import { isNullOrUndefined } from '@/tools/values';
import type { JobRow } from '../../model/job.entity';

/** What the map shows around the device. */
export interface DeviceOnMap {
  position: Coordinates;
  /** In metres. */
  radius: number;
  fillColor: string;
}

interface MapData {
  jobs: readonly JobRow[];
  brand: string;
  locale: string;
  device?: DeviceOnMap;
}

const noName = new NoNamePipe();

/** The server's page with the jobs in it, for its own scripts to read. */
export function createMapPage(template: string, { jobs, brand, locale, device }: MapData): string {
  const end = template.indexOf('</body>');
  if (end < 0) return template;
  const points = jobs.filter((job) => job.hasCoordinates()).map((job) => toPoint(job, locale));
  const values = [`brand = ${toScript(brand)}`, `jobs = ${toScript(points)}`];
  if (device) values.push(`currentLocation = ${describeDevice(device)}`);
  const script = `<script>${values.map((value) => `${value};`).join('')}</script>`;
  // Put together piece by piece: texts of jobs may hold what a replacement would take for a pattern.
  return template.slice(0, end) + script + template.slice(end);
}

/** No text of a job can end the script. */
function toScript(value: unknown): string {
  return JSON.stringify(value).replaceAll('<', '\\u003c');
}

function toPoint(job: JobRow, locale: string) {
  const hasOwnPlace = !isNullOrUndefined(job.gpsLatitude) && !isNullOrUndefined(job.gpsLongitude);
  return {
    latitude: hasOwnPlace ? job.gpsLatitude : job.componentGPSLatitude,
    longitude: hasOwnPlace ? job.gpsLongitude : job.componentGPSLongitude,
    status: job.status,
    overdueDays: job.overdueDays ?? 0,
    no: job.jobNo || null,
    name: job.name ?? '',
    description: job.text ?? '',
    nextDate: writeDate(job.nextDate, locale),
    componentNoName: noName.transform(job.componentNo, job.componentName),
    componentStructure: job.componentNameStructure ?? '',
  };
}

function describeDevice({ position, radius, fillColor }: DeviceOnMap): string {
  const { latitude, longitude } = position;
  return `{lat: ${latitude}, lng: ${longitude}, radius: ${radius}, fillColor: '${fillColor}'}`;
}
