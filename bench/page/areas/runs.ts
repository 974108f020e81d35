/*
 * Measures whole synchronization runs, and barer work to hold against them. The preparing calls
 * bring the database and the recorded answers into a known state; the measured calls then run the
 * dialog, only ask, write bare or store components. The image of the empty device is shared:
 * `prepareFirstRun` takes it, and `prepareStoring` cannot do without it.
 */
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
import { BareWriter, engine, restore, select } from '../engine';
import { longestGap, shown } from '../frames';
import { Measurements } from '../measurements';
import { recordedAnswers } from '../recorded-answers';

/**
 * Set up while the module loads, before the app is bootstrapped, so that saves during the start
 * count too.
 */
const imagesSaved = countImages();

export class RunMeasurements extends Measurements {
  private emptyDevice?: Uint8Array;
  private components: ComponentEntity[] = [];
  private bareWriter?: BareWriter;

  async connect(serverAddress: string, login: string, password: string) {
    await shown(() => !!document.querySelector('job-list-overview'));
    const connection = { guid: 'connection', databaseId: 1, serverAddress, login, password };
    const table = this.get(DatabaseSettingsService).databaseServiceExposed();
    await table.updateOrInsertEntity(Object.assign(new DatabaseSettingsEntity(), connection));
    await this.get(PelmoraApiService).reloadDatabaseSettings();
  }

  async prepareFirstRun() {
    // The first call keeps the database as it is at that moment, so it belongs after `connect` and
    // before a run has filled the tables. Later calls return to that same image.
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
    // Counts requests from the start again: the second request for an address gets its second
    // recorded answer, not a third from the server.
    recordedAnswers.rewind();
    return longestGap(async () => {
      const modals = this.get(ModalController);
      if (!(await SynchronizationPage.show(modals, SynchronizationType.Synchronize))) {
        throw new Error('The run failed.');
      }
    });
  }

  /** Since the database was opened. */
  rowsWritten(): number {
    return Number(select('SELECT total_changes()')[0][0]);
  }

  /** The requests of a run and nothing else: each phase of them as fast as a run may ask. */
  askOnly() {
    return recordedAnswers.askOnly();
  }

  prepareBareWriter(...tables: string[]) {
    // Without names it has to be `undefined`, which selects the default of all tables; an empty
    // list would write none.
    this.bareWriter = new BareWriter(tables.length > 0 ? tables : undefined);
  }

  /**
   * Works once for each `prepareBareWriter`, since writing ends by closing the writer's database.
   */
  writeBare() {
    return this.bareWriter!.write();
  }

  async readAnswersAndWriteBare() {
    await recordedAnswers.read();
    await this.writeBare();
  }

  async prepareStoring() {
    // Read before the restore below takes the rows away, and kept for later rounds.
    if (this.components.length === 0) {
      this.components = await BaseDatabaseEntity.connection.query('SELECT * FROM component');
    }
    await restore(this.emptyDevice!);
    await this.get(EnvironmentService).reserveRoom();
  }

  async storeComponents() {
    await this.get(ComponentDatabaseService).updateOrInsertEntitiesCustom(this.components);
  }

  imagesSaved() {
    return imagesSaved();
  }
}

function countImages(): () => number {
  let count = 0;
  const { put } = IDBObjectStore.prototype;
  IDBObjectStore.prototype.put = function (value, key) {
    // Counts at the call, whether or not the write then succeeds.
    if (value instanceof Blob) count++;
    return put.call(this, value, key);
  };
  return () => count;
}
