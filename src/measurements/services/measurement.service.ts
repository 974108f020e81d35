import { Injectable, inject } from '@angular/core';
import type { ChangeLogEntity } from '@/shared/changeLog/model/change-log.entity';
import type { ChangeOwner, WorkEntry } from '@/shared/changeLog/model/change-owner';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { SubmitService } from '@/shared/changeLog/services/submit.service';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import { getNewDateToday, startOfToday } from '@/tools/date-helpers';
import { newGuid } from '@/tools/guid';
import { parseNumber } from '@/tools/number-helper';
import { MeasurementHistoryEntity } from '../model/measurement-history.entity';
import type { MeasurementEntity } from '../model/measurement.entity';
import { MeasurementApiService } from './measurement-api.service';
import { MeasurementDatabaseService } from './measurement-database.service';
import { MeasurementHistoryDatabaseService } from './measurement-history-database.service';

/** Measuring points, and the readings that the user enters for them. */
@Injectable({ providedIn: 'root' })
export class MeasurementService
  extends BusinessBaseService<MeasurementEntity>
  implements ChangeOwner
{
  protected readonly databaseService = inject(MeasurementDatabaseService);
  protected readonly apiService = inject(MeasurementApiService);
  private readonly measurementHistoryDatabaseService = inject(MeasurementHistoryDatabaseService);
  private readonly changeLogService = inject(ChangeLogService);
  private readonly submits = inject(SubmitService);

  /** What the server does not have yet, the reading entered last first. */
  getSavedReadings({ guid }: MeasurementEntity): Promise<MeasurementHistoryEntity[]> {
    return this.measurementHistoryDatabaseService.getSavedReadings(guid);
  }

  /** Dated today. Nothing is stored yet. */
  initializeNewReading(measurement: MeasurementEntity): MeasurementHistoryEntity {
    return Object.assign(new MeasurementHistoryEntity(), {
      guid: newGuid(),
      measurement,
      measurementGuid: measurement.guid,
      unitGuid: measurement.unitGuid,
      createdOnClient: true,
      createTimeStamp: getNewDateToday().toISOString(),
      valueDate: startOfToday(),
    });
  }

  /** The value may be the text that was typed. */
  async saveReading(reading: MeasurementHistoryEntity): Promise<void> {
    reading.value = parseNumber(reading.value);
    reading.createdOnClient = true;
    await this.measurementHistoryDatabaseService.batch([
      ...this.measurementHistoryDatabaseService.upsertStatements([reading]),
      ...this.changeLogService.changeStatements({
        objectGuid: reading.guid,
        displayName: reading.measurement?.measurementNo,
        changeType: 'Measurement',
        primaryReferenceGuid: reading.measurementGuid,
        changeValue: reading.value,
      }),
    ]);
  }

  async deleteReading({ guid }: Pick<MeasurementHistoryEntity, 'guid'>): Promise<void> {
    await this.measurementHistoryDatabaseService.batch([
      ...this.changeLogService.forgetStatements(guid),
      this.measurementHistoryDatabaseService.deleteStatement(guid),
    ]);
  }

  async describe({ objectGuid }: ChangeLogEntity): Promise<WorkEntry[]> {
    const reading = await this.measurementHistoryDatabaseService.getByGuid(objectGuid);
    return reading ? [{ day: reading.valueDate, amount: reading.value, text: reading.remark }] : [];
  }

  discard(change: ChangeLogEntity): Promise<void> {
    const reading = this.measurementHistoryDatabaseService.deleteStatement(change.objectGuid);
    return this.changeLogService.discard(change, reading);
  }

  /** Whatever the unit: the user's general token carries them all. */
  async submitMeasurements(): Promise<void> {
    const getReadings = () => this.measurementHistoryDatabaseService.getMeasurementsToSubmit();
    await this.submits.submitChanged(['Measurement'], getReadings, async (reading, changes) => {
      await this.apiService.postAppSubmit(reading);
      await this.measurementHistoryDatabaseService.batch([
        this.measurementHistoryDatabaseService.deleteStatement(reading.guid),
        ...this.changeLogService.sentStatements(changes),
      ]);
    });
  }
}
