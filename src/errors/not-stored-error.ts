/** The device's database did not take what was handed to it. */
export class NotStoredError extends Error {
  /** More room does not mend a damaged database, nor anything else. */
  readonly isForWantOfRoom: boolean;

  constructor(cause: unknown) {
    super(cause instanceof Error ? cause.message : String(cause), { cause });
    // As a browser's storage says it, and SQLite on every device. The engine then takes all back by itself,
    // and Android hands over only that there is nothing left to take back.
    this.isForWantOfRoom =
      /^QuotaExceededError|disk is full|cannot rollback - no transaction is active/i.test(
        String(cause),
      );
  }
}
