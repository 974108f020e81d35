import { Injectable, inject } from '@angular/core';
import { DatabaseSettingsService } from '@/shared/database-settings/services/database-settings.service';
import { LicenseService } from '@/shared/license/services/license.service';
import { IMAGE_SETTINGS_SINCE } from '@/shared/options/model/options-image-setting.entity';
import { OptionsEntity } from '@/shared/options/model/options.entity';
import { OptionsImageSettingService } from '@/shared/options/services/options-image-setting.service';
import { OptionsService } from '@/shared/options/services/options.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import { where } from '@/tools/database/sql';
import { GlobalSettingsBase } from './global-settings.base';
import { KeptSettings } from './kept-settings';

@Injectable({ providedIn: 'root' })
export class GlobalSettings extends GlobalSettingsBase {
  private readonly kept = inject(KeptSettings);
  private readonly units = inject(UnitService);
  private readonly options = inject(OptionsService);
  private readonly imageSettings = inject(OptionsImageSettingService);
  private readonly licenses = inject(LicenseService);
  private readonly databaseSettings = inject(DatabaseSettingsService);

  reset(): void {
    this.kept.reset();
  }

  async getOptions(unitGuid: string | null | undefined): Promise<OptionsEntity> {
    const { guid } = await this.units.getUnitOrSelected(unitGuid);
    const stored = guid && (await this.fetchOptions(guid));
    if (!stored) return new OptionsEntity();
    if (await this.serverReaches(IMAGE_SETTINGS_SINCE)) {
      stored.imageSettings = await this.fetchImageSettings(stored.guid);
    }
    return stored;
  }

  getLicense() {
    return this.kept.read('license', () => this.licenses.getLicense());
  }

  getDatabaseSettings() {
    return this.kept.read('databaseSettings', () => this.databaseSettings.getFirstDbSetting());
  }

  getSelectedUnit() {
    return this.units.getSelectedUnit();
  }

  private fetchOptions(unitGuid: string) {
    const ofUnit = where('options.unitGuid = :unitGuid', { unitGuid });
    return this.options.databaseServiceExposed().fetchOne(ofUnit);
  }

  private fetchImageSettings(optionsGuid: string) {
    const ofOptions = where('optionsImageSetting.optionsGuid = :optionsGuid', { optionsGuid });
    return this.imageSettings.databaseServiceExposed().fetch(ofOptions);
  }
}
