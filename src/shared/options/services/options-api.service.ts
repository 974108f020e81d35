import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import type { OptionsImageSettingEntity } from '../model/options-image-setting.entity';
import type { OptionsEntity } from '../model/options.entity';

type UnitNo = string | null | undefined;

/** A unit has options of its own; in a fleet, its office has some that go before them. */
@Injectable({ providedIn: 'root' })
export class OptionsApiService extends ApiBaseService<OptionsEntity> {
  protected readonly apiControllerName = 'Options';
  protected readonly entityNameKey = 'Settings.Settings';
  protected readonly searchColumnsForEntity = [];

  getOptions(unitNo: UnitNo): Promise<OptionsEntity | null> {
    return this.apiService.get(this, 'Options', unitNo);
  }

  getOfficesOptions(unitNo: UnitNo): Promise<OptionsEntity | null> {
    return this.apiService.get(this, 'OptionsOffices', unitNo);
  }

  getImageSettings(unitNo: UnitNo): Promise<OptionsImageSettingEntity[]> {
    return this.apiService.get(this, 'Options/imagesettings', unitNo);
  }

  getOfficeImageSettings(unitNo?: UnitNo): Promise<OptionsImageSettingEntity[]> {
    return this.apiService.get(this, 'OptionsOffices/imagesettings', unitNo);
  }
}
