import { Injectable, inject } from '@angular/core';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import type { OptionsEntity } from '@/shared/options/model/options.entity';
import { OptionsService } from '@/shared/options/services/options.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import { UserService } from '@/shared/user/services/user.service';
import { newGuid } from '@/tools/guid';
import { SynchronizationBase, type SynchronizationStep } from './synchronization-base';

const RESET_TITLE = 'Clearing Ios Data sync';

/** The steps for what every area needs to know of the selected unit. */
@Injectable({ providedIn: 'root' })
export class UnitSynchronizationService extends SynchronizationBase {
  private readonly options = inject(OptionsService);
  private readonly users = inject(UserService);
  private readonly units = inject(UnitService);
  private readonly changeLog = inject(ChangeLogService);

  retrieveOptions(): SynchronizationStep {
    return this.createFetchingStep('Synchronization.RetrievingOptions', async (takeTurn) => {
      const license = await this.settings.getLicense();
      const knowsOffice = await this.settings.serverReaches('5.15.18');
      const [options, office] = await Promise.all([
        this.options.getOptions(),
        knowsOffice && license?.fleetManagement ? this.options.getOfficeOptions() : undefined,
      ]);
      await takeTurn();
      // An empty answer changes nothing.
      if (!options) return;
      if (!knowsOffice) options.kolvaneAppShowDocuments = true;
      if (office) overrideWithOffice(options, office);
      await this.options.replaceOptions(options);
    });
  }

  retrieveUnitUsers(): SynchronizationStep {
    const users = this.translate.instant('User.Users');
    return this.retrieveForUnit('Synchronization.RetrievingUsers', users, this.users, {
      forceDelete: true,
    });
  }

  /**
   * The server sends anew what went with the changes that the user discarded. Only then do later requests
   * wait for this step.
   */
  async cleanDirtyObjectFromIosDataSync(): Promise<SynchronizationStep> {
    const objects = await this.changeLog.getAllChangeRequstObjects();
    if (objects.length === 0) return this.createFetchingStep(RESET_TITLE, (takeTurn) => takeTurn());
    return this.createSynchronization(RESET_TITLE, async () => {
      const { unitNo } = await this.units.getSelectedUnit();
      await this.changeLog.resetIosDataSyncTable(objects, unitNo);
    });
  }
}

/** In a fleet, the office decides what the app shows and how it sends pictures. */
function overrideWithOffice(options: OptionsEntity, office: OptionsEntity): void {
  options.kolvaneAppShowDocuments = office.kolvaneAppShowDocuments;
  options.kolvaneAppShowJobTemplates = office.kolvaneAppShowJobTemplates;
  options.kolvaneAppShowRemarks = office.kolvaneAppShowRemarks;
  options.kolvaneAppShowReportedBy = office.kolvaneAppShowReportedBy;
  // Older servers have no image settings.
  if (!office.imageSettings) return;
  options.defaultImageDimension = office.defaultImageDimension;
  options.defaultImageQuality = office.defaultImageQuality;
  // Each unit keeps a copy of its own, for the pictures that wait there when the user goes on in another one.
  const { guid: optionsGuid, unitGuid } = options;
  options.imageSettings = office.imageSettings.map((setting) =>
    Object.assign(setting, { guid: newGuid(), unitGuid, optionsGuid }),
  );
}
