import { Injectable, inject } from '@angular/core';
import { ModalController } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import type { ComponentEntity } from '@/job/component/model/component.entity';
import { AlertService } from '@/shared/services/alert.service';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { OneAtATime } from '@/tools/one-at-a-time';
import { JobCreatorService } from '../../services/job-creator.service';
import { CreateJobDialogComponent } from './create-job-dialog.component';

/** Where all screens that offer to create a job begin it. */
@Injectable({ providedIn: 'root' })
export class NewJobEntry {
  private readonly jobCreator = inject(JobCreatorService);
  private readonly userRights = inject(UserRightService);
  private readonly modals = inject(ModalController);
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);
  private readonly entries = new OneAtATime();

  checkForJobCreateUserRights(): boolean {
    return (
      this.userRights.haveCreateRunOnceJobUserRights() ||
      this.userRights.haveCreateRunOnceJobUpdate()
    );
  }

  /** The job is for the component on whose screen the user is, if he is on one. */
  showCreateJobDialog(component?: ComponentEntity): Promise<void> {
    return this.entries.run(async () => {
      if (!this.checkForJobCreateUserRights()) {
        const message = this.translate.instant('JobList.DontHaveUserRightsToCreateJob') as string;
        return this.alerts.translateTitleAndShow('General.Title', message);
      }
      const status = await CreateJobDialogComponent.show(this.modals);
      if (status) await this.jobCreator.start(status, component);
    });
  }
}
