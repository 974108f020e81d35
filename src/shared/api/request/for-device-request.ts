import { newGuid } from '@/tools/guid';

/** The server's code for this kind of client. */
export const APP_TYPE = 128;

/**
 * Tells the server which device asks for an area's rows, and whether it wants all of them or only the
 * changes. The keys go out in this order.
 */
export class ForDeviceRequest {
  readonly appType = APP_TYPE;
  readonly requestIdGuid = newGuid();
  readonly deviceGuid?: string;
  fullSynchronization: boolean;

  constructor(deviceGuid: string | undefined, fullSynchronization: boolean) {
    this.deviceGuid = deviceGuid;
    this.fullSynchronization = fullSynchronization;
  }
}
