import { Injectable, inject } from '@angular/core';
import { serverHas } from '@/shared/api/search/versioned-columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import { statement } from '@/tools/database/sql';
import { castObject } from '@/tools/object-creator';
import {
  IMAGE_SETTINGS_SINCE,
  OptionsImageSettingEntity,
} from '../model/options-image-setting.entity';
import { OptionsEntity } from '../model/options.entity';
import { OptionsApiService } from './options-api.service';
import { OptionsDatabaseService } from './options-database.service';
import { OptionsImageSettingDatabaseService } from './options-image-setting-database.service';

@Injectable({ providedIn: 'root' })
export class OptionsService extends BusinessBaseService<OptionsEntity> {
  protected readonly databaseService = inject(OptionsDatabaseService);
  protected readonly apiService = inject(OptionsApiService);
  private readonly imageSettings = inject(OptionsImageSettingDatabaseService);
  private readonly units = inject(UnitService);

  /** The chosen unit's options as the server has them, if it has any; stores nothing. */
  async getOptions(): Promise<OptionsEntity | undefined> {
    const { unitNo } = await this.units.getSelectedUnit();
    const answer = await this.apiService.getOptions(unitNo);
    const [options] = this.readEach(OptionsEntity, answer ? [answer] : []);
    return this.withImageSettings(options, () => this.apiService.getImageSettings(unitNo));
  }

  /** What the office prescribes to its units; stores nothing. */
  async getOfficeOptions(): Promise<OptionsEntity | undefined> {
    const { unitNo } = await this.units.getSelectedUnit();
    const options = castObject(OptionsEntity, await this.apiService.getOfficesOptions(unitNo));
    return this.withImageSettings(options, () => this.apiService.getOfficeImageSettings());
  }

  /** Puts fetched options, and the image settings they bring, in the place of the unit's stored ones. */
  async replaceOptions(options: OptionsEntity): Promise<void> {
    const { guid: unitGuid } = await this.units.getSelectedUnit();
    await this.databaseService.batch([
      ...(unitGuid ? this.databaseService.deleteForUnitStatements(unitGuid) : []),
      ...this.databaseService.upsertStatements([options]),
      ...(options.imageSettings
        ? [statement('DELETE FROM optionsImageSetting WHERE optionsGuid = ?', options.guid)]
        : []),
      ...this.imageSettings.upsertStatements(options.imageSettings ?? []),
    ]);
  }

  private async withImageSettings(
    options: OptionsEntity | undefined,
    fetch: () => Promise<OptionsImageSettingEntity[]>,
  ): Promise<OptionsEntity | undefined> {
    if (!options) return undefined;
    if (serverHas(IMAGE_SETTINGS_SINCE)) {
      options.imageSettings = this.readEach(OptionsImageSettingEntity, (await fetch()) ?? []);
    }
    return options;
  }

  private readEach<T extends EntityBaseModel>(type: new () => T, received: T[]): T[] {
    const kind = this.apiService.translatedEntityName;
    return this.damage.readEach(received, kind, (record) => castObject(type, record));
  }
}
