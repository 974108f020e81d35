/*
 * Measures runs, in which the app fetches and stores data, against the bare work they can't avoid:
 * storing alone, a first run with all the data and with a tenth, and a next run at several delays.
 * Answers come from `recordedAnswers`, and the database is set back from an image kept in
 * `emptyDevice`. `prepareFirstRun` makes that image, so it has to have run before
 * `prepareStoring`; `prepareBareWriter` has to precede the bare writing.
 */
import type { Device, Devices } from '../page/devices';
import { median, type Report } from '../page/figures';
import { Component } from '@angular/core';
import { ModalController } from '@ionic/angular';
import type { ComponentEntity } from '@/job/component/model/component.entity';
import { ComponentDatabaseService } from '@/job/component/services/component-database.service';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import { DatabaseSettingsEntity } from '@/shared/database-settings/model/database-settings.entity';
import { DatabaseSettingsService } from '@/shared/database-settings/services/database-settings.service';
import { SynchronizationType } from '@/shared/model/types';
import { SynchronizationPage } from '@/shared/pages/synchronization/synchronization.page';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { EnvironmentService } from '@/shared/services/environment.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { BareWriter, engine, restore, select } from '../page/engine';
import { longestGap, shown } from '../page/frames';
import { Measurements } from '../page/measurements';
import { recordedAnswers } from '../page/recorded-answers';

/**
 * Runs as the module loads, so what is saved from then on is counted.
 */
const imagesSaved = countImages();

/** Milliseconds that a request takes: at the desk, on a good and on a poor link of a ship. */
const DELAYS = [0, 100, 600];

/**
 * Takes in names such as jobHistory and job_job_lists_job_list as well as job itself.
 */
const JOB_TABLES = "SELECT name FROM sqlite_master WHERE type = 'table' AND name LIKE 'job%'";

/**
 * Has no content, so that the floor pays for a dialog coming and going and for nothing inside it.
 */
@Component({ template: '' })
class EmptyDialog {}

export class RunMeasurements extends Measurements {
  static async measure(report: Report, { large, tenth }: Devices) {
    const images: number[] = [];
    await report.compare({
      what: 'Storing 50,000 rows',
      against: 'prepared statements',
      allowed: 1.5,
      async ours() {
        await large.call('runs.prepareStoring');
        // The count goes on from round to round, so the difference is taken: 12 before and 15
        // after make 3.
        const before = await large.call<number>('runs.imagesSaved');
        // The `true` makes the call wait for the saving, so that images written after the storing
        // are counted too.
        const { seconds } = await large.measure('runs.storeComponents', [], true);
        images.push((await large.call<number>('runs.imagesSaved')) - before);
        return seconds;
      },
      async floor() {
        await large.call('runs.prepareBareWriter', 'component');
        return large.seconds('runs.writeBare');
      },
    });
    // The highest and not the median: one round above 5 is already too many.
    report.count('  saved images', Math.max(...images), 5);

    const gaps: number[] = [];
    const time = await report.compare({
      what: 'First run, all the data',
      against: 'a dialog, reading the answers, prepared statements',
      allowed: 2,
      async ours() {
        const { answer, seconds } = await large.firstRun();
        // The answer of a run is its longest gap between frames, which comes along with the time.
        gaps.push(answer);
        return seconds;
      },
      floor: () => bareRun(large),
    });
    const timeOfTenth = await report.compare({
      what: '  a tenth of the data',
      against: 'the same',
      ours: async () => (await tenth.firstRun()).seconds,
      floor: () => bareRun(tenth),
    });
    // With 40 for all the data and 5 for the tenth this gives 8; above 10 the time grows faster
    // than the data.
    report.count('  times as long for ten times the data', time / timeOfTenth);
    report.count('  longest time without a new frame, ms', median(gaps));

    // The run after this goes untimed, before the delays are tried, and is the one whose written
    // rows are counted.
    await large.call('runs.prepareNextRun');
    const before = await large.call<number>('runs.rowsWritten');
    await large.call('runs.run');
    // The engine's count only grows: 1,200 before and 1,260 after make 60 rows.
    const rows = (await large.call<number>('runs.rowsWritten')) - before;
    for (const delay of DELAYS) {
      await large.call('runs.setDelay', delay);
      await report.compare({
        what: `Next run, nothing new, ${delay} ms a request`,
        against: 'a dialog, its requests, a look at the jobs',
        // Without a delay only the machine is left to be judged.
        allowed: delay === 0 ? undefined : 2,
        async ours() {
          await large.rest();
          return large.seconds('runs.run');
        },
        floor: () => large.seconds('runs.askOnly'),
      });
    }
    // The device goes on to be used, so the last delay must not stay behind.
    await large.call('runs.setDelay', 0);
    report.count('  rows written', rows, 100);
  }

  /**
   * The database as it was at the first `prepareFirstRun`; later calls go back to it.
   */
  private emptyDevice?: Uint8Array;
  /**
   * Read from the database once, then stored again in each round.
   */
  private components: ComponentEntity[] = [];
  private bareWriter?: BareWriter;

  async connect(serverAddress: string, login: string, password: string) {
    // The app has to be up before its services are asked for.
    await shown(() => !!document.querySelector('job-list-overview'));
    // The guid is fixed, so connecting again updates the same row and adds no second one.
    const connection = { guid: 'connection', databaseId: 1, serverAddress, login, password };
    const table = this.get(DatabaseSettingsService).databaseServiceExposed();
    await table.updateOrInsertEntity(Object.assign(new DatabaseSettingsEntity(), connection));
    // Makes the API service take up the row that was just written.
    await this.get(PelmoraApiService).reloadDatabaseSettings();
  }

  async prepareFirstRun() {
    // `??=` exports only the first time, so that call has to come while the device is still empty.
    // Later ones put the same image back, whatever was stored since.
    await restore((this.emptyDevice ??= engine().export()));
    await this.get(LocalStorageService).setFullSyncNextTime(true);
  }

  /** The server has nothing new to tell, and the client does not ask it again and again. */
  prepareNextRun() {
    recordedAnswers.forget();
  }

  /** How long the server takes for each answer from now on. */
  setDelay(milliseconds: number) {
    recordedAnswers.delay = milliseconds;
  }

  /** A run as the user starts it, in its dialog. */
  async run() {
    // Sets the recorded answers back before the run that is to use them.
    recordedAnswers.rewind();
    return longestGap(async () => {
      const modals = this.get(ModalController);
      // Without this a run that broke off early would pass for a fast one.
      if (!(await SynchronizationPage.show(modals, SynchronizationType.Synchronize))) {
        throw new Error('The run failed.');
      }
    });
  }

  /** Since the database was opened. */
  rowsWritten(): number {
    return Number(select('SELECT total_changes()')[0][0]);
  }

  /** The requests of a run, as fast as it may ask, and a look at the jobs, which come each time. */
  askOnly() {
    return this.inEmptyDialog(async () => {
      await recordedAnswers.askOnly();
      for (const [table] of select(JOB_TABLES)) {
        select(`SELECT * FROM "${table}"`);
      }
    });
  }

  /**
   * No names at all become `undefined`, not an empty list. `bareRun` makes its writer in this way.
   */
  prepareBareWriter(...tables: string[]) {
    this.bareWriter = new BareWriter(tables.length > 0 ? tables : undefined);
  }

  /**
   * Throws if no writer was prepared. The callers prepare a new one before each timing.
   */
  writeBare() {
    return this.bareWriter!.write();
  }

  readAnswersAndWriteBare() {
    return this.inEmptyDialog(async () => {
      await recordedAnswers.read();
      await this.writeBare();
    });
  }

  async prepareStoring() {
    // Has to come before the restore, which takes the components out of the database. Later rounds
    // find the list filled and skip the query.
    if (this.components.length === 0) {
      this.components = await BaseDatabaseEntity.connection.query('SELECT * FROM component');
    }
    await restore(this.emptyDevice!);
    await this.get(EnvironmentService).reserveRoom();
  }

  async storeComponents() {
    await this.get(ComponentDatabaseService).updateOrInsertEntities(this.components);
  }

  imagesSaved() {
    // This is the counter of the module, not the method of the same name.
    return imagesSaved();
  }

  /** It comes up and goes as that of a run does, which is at work meanwhile. */
  private async inEmptyDialog(work: () => Promise<unknown>) {
    const dialog = await this.get(ModalController).create({
      component: EmptyDialog,
      cssClass: 'synchronization-page',
    });
    // The work starts while the dialog is still coming up, and the dialog goes only when both have
    // ended.
    await Promise.all([dialog.present(), work()]);
    await dialog.dismiss();
  }
}

/**
 * Replaces `put` for all object stores of the page and returns a function that reads the count.
 * Only values that are a Blob count, so other records pass by unnoticed.
 */
function countImages(): () => number {
  let count = 0;
  // Kept before it is replaced, or the new function would call itself without end.
  const { put } = IDBObjectStore.prototype;
  IDBObjectStore.prototype.put = function (value, key) {
    if (value instanceof Blob) count++;
    // `put` needs its own object store as `this`.
    return put.call(this, value, key);
  };
  return () => count;
}

/**
 * Makes a new writer before the clock starts, without naming tables, so that only reading and
 * writing are timed.
 */
async function bareRun(device: Device): Promise<number> {
  await device.call('runs.prepareBareWriter');
  return device.seconds('runs.readAnswersAndWriteBare');
}
