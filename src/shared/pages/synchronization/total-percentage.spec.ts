/*
 * Checks the percentage against a table of run states. A row overrides only what it names of a run
 * with 3 of 4 lines finished and 20 steps.
 */
import { totalPercentageDone } from './total-percentage';

describe('totalPercentageDone', () => {
  it.each([
    { is: 0, while: 'the length of the run is unknown', lines: 3, finishedLines: 3, totalSteps: 0 },
    { is: 0, while: 'no step has begun', lines: 0, finishedLines: 0, totalSteps: 20 },
    { is: 15, while: 'a step tells nothing', lines: 4, finishedLines: 3, totalSteps: 20 },
    { is: 17.5, while: 'a step is half done', step: { percentDone: 50 } },
    { is: 15, while: 'a step has stored all it has', step: { percentDone: 100 } },
    { is: 100, while: 'every step is finished', lines: 20, finishedLines: 20, totalSteps: 20 },
  ])('is $is while $while', ({ is, ...progress }) => {
    // The half-done row keeps these defaults: 3 × 5 + 0.5 × 5 = 17.5.
    const run = { lines: 4, finishedLines: 3, totalSteps: 20, ...progress };
    expect(totalPercentageDone(run)).toBe(is);
  });
});
