import type { ProgressUpdate } from '@/shared/services/progress.service';

interface RunProgress {
  /** One line per step title: steps that share a title share a line. */
  lines: number;
  finishedLines: number;
  /** 0 until the second phase is built: nobody knows before how long the run is. */
  totalSteps: number;
  /** How far the step of the last line is. */
  step?: ProgressUpdate;
}

/** How much of the run is done, from 0 to 100. The last line is the step under way. */
export function totalPercentageDone({ lines, finishedLines, totalSteps, step }: RunProgress) {
  if (totalSteps === 0 || lines === 0) return 0;
  if (finishedLines === totalSteps) return 100;
  const share = 100 / totalSteps;
  // A step that has done its part may still have to clean up: it counts once it is finished.
  const percentDone = step?.percentDone === 100 ? 0 : (step?.percentDone ?? 0);
  return (lines - 1) * share + (percentDone / 100) * share;
}
