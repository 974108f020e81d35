/** The device's database did not take what was handed to it: there may be no room left. */
export class NotStoredError extends Error {
  constructor(cause: unknown) {
    super(cause instanceof Error ? cause.message : String(cause), { cause });
  }
}
