/*
 * Compares an area's own way of receiving with a bare one on the same device, preparing either
 * side before its clock starts.
 */
import type { Device } from '../device.ts';
import type { Report } from '../figures.ts';

/** An area's steps of a run on a new device. */
export function compareReceiving(report: Report, device: Device, area: string, what: string) {
  return report.compare({
    what,
    against: 'asking, reading the answers, prepared statements',
    allowed: 1.5,
    async ours() {
      // Gives work left from the round before time to end.
      await device.rest();
      await device.call(`${area}.prepareReceiving`);
      return device.seconds(`${area}.receive`);
    },
    async floor() {
      await device.call(`${area}.prepareReceivingBare`);
      return device.seconds(`${area}.receiveBare`);
    },
  });
}
