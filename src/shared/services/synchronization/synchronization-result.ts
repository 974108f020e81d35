import { ErrorSeverity, SynchronizationResultType } from '@/shared/model/types';

/** An extra button that an error brings along for the alert that shows it. */
interface FailureButton {
  text: string;
  handler?: () => void;
}

/** What a failure may carry; anything can be thrown, so every member may be absent. */
interface Failure {
  message?: string;
  severity?: ErrorSeverity;
  err?: { message?: string };
  buttons?: FailureButton[];
}

/** The state of one step. It is one object per step, changed in place: whoever holds it sees how the step ended. */
export class SynchronizationResult {
  type = SynchronizationResultType.NotStarted;
  response?: unknown;
  error?: unknown;

  private constructor(
    readonly title: string,
    public message?: string,
  ) {}

  static createResult(title: string, message?: string) {
    return new SynchronizationResult(title, message);
  }

  start() {
    this.type = SynchronizationResultType.Running;
  }

  endWithSuccess() {
    this.type = SynchronizationResultType.Success;
  }

  endWithError(error: unknown) {
    this.error = error;
    this.type =
      (error as Failure | undefined)?.severity === ErrorSeverity.Warning
        ? SynchronizationResultType.Warning
        : SynchronizationResultType.Error;
    this.message = extractErrorMessage(error);
  }

  get isRunning() {
    return this.type === SynchronizationResultType.Running;
  }

  get isSuccess() {
    return this.type === SynchronizationResultType.Success;
  }

  get isWarning() {
    return this.type === SynchronizationResultType.Warning;
  }

  get isError() {
    return this.type === SynchronizationResultType.Error;
  }

  get isFinished() {
    return this.isSuccess || this.isWarning || this.isError;
  }
}

export function extractErrorMessage(error: unknown): string {
  if (!error) return 'Unknown error';
  const failure = error as Failure;
  return failure.message || failure.err?.message || String(error);
}

export function extractErrorButtons(error: unknown): FailureButton[] {
  return (error as Failure | undefined)?.buttons ?? [];
}
