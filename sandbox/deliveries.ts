import type { Collection } from './collection.ts';
import type { ServerRecord } from './records.ts';

/** The envelope in which a device says who it is and whether it wants everything anew. */
export interface DeviceRequest {
  requestIdGuid: string;
  deviceGuid: string;
  fullSynchronization: boolean;
}

interface Delivery {
  key: string;
  deviceGuid: string;
  moment: number;
  guids: string[];
}

/**
 * Knows what each device holds: it gets what changed since the last delivery that it confirmed.
 * A delivery without confirmation counts as lost and comes again.
 */
export class Deliveries {
  private readonly confirmed = new Map<string, number>();
  private readonly underWay = new Map<string, Delivery>();
  private readonly marked = new Map<string, Set<string>>();

  /**
   * `scope` names the question, as a rule the unit, and `belongs` picks its records. A changed
   * record that no longer meets the device's criteria is to be removed there.
   */
  next<T extends ServerRecord>(
    collection: Collection<T>,
    scope: string,
    belongs: (record: T) => boolean,
    meets: (record: T) => boolean,
    request: DeviceRequest,
  ): T[] {
    const key = [request.deviceGuid, collection.name, scope].join('|');
    const since = request.fullSynchronization ? undefined : this.confirmed.get(key);
    const marks = this.marked.get(request.deviceGuid) ?? new Set();
    const rows =
      since === undefined
        ? collection.all((record) => belongs(record) && meets(record))
        : collection
            .changedSince(since, marks)
            .filter(belongs)
            .map((record) => (meets(record) ? record : { ...record, deleted: true }));
    this.underWay.set(request.requestIdGuid, {
      key,
      deviceGuid: request.deviceGuid,
      moment: collection.now,
      guids: marks.size ? rows.map((record) => record.guid) : [],
    });
    return rows;
  }

  confirm(requestIdGuid: string) {
    const delivery = this.underWay.get(requestIdGuid);
    if (!delivery) {
      return;
    }
    this.underWay.delete(requestIdGuid);
    const before = this.confirmed.get(delivery.key) ?? 0;
    this.confirmed.set(delivery.key, Math.max(delivery.moment, before));
    for (const guid of delivery.guids) {
      this.marked.get(delivery.deviceGuid)?.delete(guid);
    }
  }

  /** The devices have been closed: what was on its way to them is lost, whoever confirms it later. */
  loseAll() {
    this.underWay.clear();
  }

  /** The device threw its copies away: they go along again, changed or not. */
  mark(deviceGuid: string, objectGuids: string[]) {
    const marks = this.marked.get(deviceGuid) ?? new Set();
    objectGuids.forEach((guid) => marks.add(guid));
    this.marked.set(deviceGuid, marks);
  }
}
