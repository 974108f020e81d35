/*
 * Measures the storing of hours on the device against plain SQL, and then whole runs over a slow
 * link against the time their bytes need. `add` begins a job and keeps its guid and its hours in
 * the instance, so it has to precede `correct`, `correctOften` and `correctBare`. The runs on the
 * ship keep the order rest, add, correct for the same reason.
 */
import { JobService } from '@/job/Job/services/job.service';
import type { JobHistoryResourceEntity } from '@/job/JobHistory/model/job-history-resource.entity';
import { JobHistoryResourceService } from '@/job/JobHistory/services/job-history-resource.service';
import { JobHistoryService } from '@/job/JobHistory/services/job-history.service';
import type { Devices } from '../page/devices';
import { engine, select } from '../page/engine';
import type { Report } from '../page/figures';
import { Measurements } from '../page/measurements';
import { recordedAnswers } from '../page/recorded-answers';

/** A usual satellite link. */
const [LATENCY, KILOBITS] = [600, 256];
/**
 * Used by both loops and by the label, so the two sides do equal work.
 */
const MANY = 100;

/** From the engineer's tap until the office has his hours. */
export class HourMeasurements extends Measurements {
  private jobGuid?: string;
  /**
   * Changed in place by `addOneHour`, so the next hour counts on from the last.
   */
  private hours?: JobHistoryResourceEntity;

  static async measure(report: Report, { large, ship }: Devices) {
    await large.call('hours.add');
    await report.compare({
      what: `Storing an hour, ${MANY} times`,
      against: 'prepared statements',
      allowed: 15,
      ours: () => large.seconds('hours.correctOften'),
      floor: () => large.seconds('hours.correctBare'),
    });

    await ship.call('hours.askInstallation');
    // Goes before the link is slowed, and takes along what is outstanding, so that the first timed
    // run has nothing new.
    await ship.call('runs.run');
    await ship.setLink(LATENCY, KILOBITS);
    for (const [what, prepare] of [
      ['nothing new', 'rest'],
      ['a new hour', 'add'],
      ['a corrected hour', 'correct'],
    ]) {
      await ship.call(`hours.${prepare}`);
      // Reading also sets the counters to zero, so the next reading covers this run alone.
      await ship.readLink();
      const seconds = await ship.seconds('runs.run');
      const { bytes, requests } = await ship.readLink();
      // One delay plus the bits at full speed: 32,000 bytes give 0.6 + 256,000 / 256,000 = 1.6
      // seconds. The delay counts once, however many requests there were.
      const floor = LATENCY / 1000 + (bytes * 8) / (KILOBITS * 1000);
      report.judge(
        {
          what: `Run on a ship's link, ${what}`,
          against: 'its bytes through the link',
          allowed: 2,
        },
        [[seconds, floor]],
      );
      report.count('  requests', requests);
      report.count('  kilobytes', bytes / 1000);
    }
    // Without arguments the link is lifted again.
    await ship.setLink();
  }

  /** From now on answers come from the installation itself. */
  askInstallation() {
    recordedAnswers.isOff = true;
  }

  rest() {
    // Nothing happens between two runs.
  }

  async add() {
    const jobs = this.get(JobService);
    // The first column of the first row: a job without a history, so not yet begun. With no such
    // job the destructuring throws.
    [[this.jobGuid]] = select('SELECT guid FROM job WHERE jobHistoryGuid IS NULL') as string[][];
    const { jobHistory } = await jobs.activate((await jobs.getByGuid(this.jobGuid))!);
    const histories = this.get(JobHistoryService);
    this.hours = await histories.createJobHistoryResourceForCurrentUser(jobHistory!);
    await this.addOneHour();
  }

  /** A run may have given the registration another guid. */
  async correct() {
    const job = await this.get(JobService).getByGuid(this.jobGuid!);
    // Finds the registration by its number of hours, which is why the old object is still needed
    // here. Of two with the same number the first is taken.
    this.hours = job!.jobHistory!.resources!.find(({ manhour }) => manhour === this.hours!.manhour);
    await this.addOneHour();
  }

  async correctOften() {
    for (let time = 0; time < MANY; time++) await this.addOneHour();
  }

  /** Looks at the registration and its changes, and writes the row with its change. */
  correctBare() {
    const { guid, jobHistoryGuid } = this.hours!;
    const database = engine();
    const statements = [
      ['SELECT * FROM jobHistory WHERE guid = ?', jobHistoryGuid!],
      ['SELECT * FROM job WHERE jobHistoryGuid = ?', jobHistoryGuid!],
      ['SELECT * FROM changeLog WHERE primaryReferenceGuid = ? AND synced = 0', jobHistoryGuid!],
      ['UPDATE jobHistoryResource SET manhour = manhour + 1 WHERE guid = ?', guid],
      ['UPDATE changeLog SET changeValue = changeValue + 1 WHERE objectGuid = ?', guid],
    ].map(([sql, value]) => ({ statement: database.prepare(sql), value }));
    // The statements were prepared once, before the loop, so the hundred rounds pay only for
    // running them.
    for (let time = 0; time < MANY; time++) {
      // A transaction for each hour, not one around them all, as the hours are separate changes.
      database.run('BEGIN');
      for (const { statement, value } of statements) {
        statement.run([value]);
      }
      database.run('COMMIT');
    }
    // A prepared statement holds memory in the engine until it is freed.
    for (const { statement } of statements) statement.free();
  }

  private addOneHour() {
    // No hours yet counts as 0, so null becomes 1 and 7 becomes 8.
    const manhour = (this.hours!.manhour ?? 0) + 1;
    return this.get(JobHistoryResourceService).storeWithChange(
      Object.assign(this.hours!, { manhour }),
    );
  }
}
