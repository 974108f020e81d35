/** The device's database did not take what was handed to it. */
export class NotStoredError extends Error {
  /** More room does not mend a damaged database, nor anything else. */
  readonly isForWantOfRoom: boolean;

  constructor(cause: unknown) {
    super(cause instanceof Error ? cause.message : String(cause), { cause });
    // As a browser's storage says it, and SQLite on every device.
    this.isForWantOfRoom = /^QuotaExceededError|disk is full/i.test(String(cause));
  }
}
