import type { ChangeLogEntity } from './change-log.entity';

/** One line of what a change brings to the office. */
export interface WorkEntry {
  name?: string | null;
  day?: string | null;
  manhour?: number | null;
  amount?: number | null;
  text?: string | null;
  /** The stored path of a picture. */
  picture?: string | null;
}

/** An area with changes of its own kinds. */
export interface ChangeOwner {
  /** What the user reads before he gives the change up. */
  describe(change: ChangeLogEntity): Promise<WorkEntry[]>;
  /** Asks the office for a change that was sent, and of which no answer came. Nothing where it does not tell. */
  isInOffice?(change: ChangeLogEntity): Promise<boolean | undefined>;
  /** Gives the change up, with what it has left on the device. */
  discard(change: ChangeLogEntity): Promise<void>;
}
