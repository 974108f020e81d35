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
  /** Whether something of the change has gone there already, beside the change itself. */
  hasGone?(change: ChangeLogEntity): Promise<boolean>;
  /** Whether what the office may have of the change is taken back there when the user gives it up. */
  canTakeBack?(change: ChangeLogEntity): Promise<boolean>;
  /** Gives the change up, with what it has left on the device. */
  discard(change: ChangeLogEntity): Promise<void>;
}
