import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import {
  IonBadge,
  IonButton,
  IonContent,
  IonFooter,
  IonHeader,
  IonItem,
  IonLabel,
  IonList,
  IonListHeader,
  IonToolbar,
  ModalController,
} from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { JobHistoryOverviewComponent } from '@/job/JobHistory/components/job-history-overview/job-history-overview.component';
import { OxaChipComponent } from '@/shared/components/oxa-chip.component';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { FormatComponentStructurePipe } from '@/shared/pipes/component-structure.pipe';
import { DateTextPipe } from '@/shared/pipes/date-text.pipe';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { EventsService } from '@/shared/services/events.service';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { EventTopic } from '@/tools/event-topics';
import type { JobEntity } from '../../model/job.entity';
import { JobAlertService } from '../../services/job-alert.service';
import { JobListService } from '../../services/job-list.service';
import { waitsForFormerJob } from '../../services/job-status';
import { CompleteJobDialogComponent } from '../complete-job-dialog/complete-job-dialog.component';
import { JobComponentBase } from '../job-component.base';
import { FormsVisit } from '../job-forms/forms-visit';
import { JobPartsComponent } from '../job-parts/job-parts.component';
import { JobStateComponent } from '../job-state/job-state.component';

const DOUBLE_TAP = 500;
const SCROLL_TIME = 300;

/** One job: what it is, what is registered on it, and the steps that move it through its life. */
@Component({
  selector: 'job',
  imports: [
    DateTextPipe,
    FormatComponentStructurePipe,
    IonBadge,
    IonButton,
    IonContent,
    IonFooter,
    IonHeader,
    IonItem,
    IonLabel,
    IonList,
    IonListHeader,
    IonToolbar,
    JobHistoryOverviewComponent,
    JobPartsComponent,
    JobStateComponent,
    NoNamePipe,
    OxaChipComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './job.component.html',
  styleUrl: './job.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobComponent extends JobComponentBase {
  private readonly jobLists = inject(JobListService);
  private readonly jobAlerts = inject(JobAlertService);
  private readonly modals = inject(ModalController);
  private readonly events = inject(EventsService);
  private readonly userRights = inject(UserRightService);
  private readonly formsVisit = inject(FormsVisit);

  private readonly content = viewChild(IonContent);
  protected readonly canActivate = signal(false);
  protected readonly canFinalize = signal(false);
  protected readonly formsToHandleBeforeProceeding = signal(0);
  protected readonly showItems = computed(() =>
    this.showsPart(this.userRights.haveItemUserRights()),
  );

  protected readonly maxStrucureLength = this.isPhone ? 40 : 80;

  protected override async afterJobLoaded() {
    const job = this.job();
    if (!job) return;
    this.canActivate.set(await this.jobService.canActivate(job));
    this.canFinalize.set(await this.jobService.canFinalize(job));
    this.formsToHandleBeforeProceeding.set(this.jobService.formsToHandleBeforeProceeding(job));
  }

  protected activateJob(job: JobEntity) {
    return this.alone(async () => {
      if (this.canActivate()) {
        await this.jobService.activate(job);
        // What can be registered from now on stands there.
        void this.content()?.scrollToTop(SCROLL_TIME);
        await this.showChangedJob(job);
      } else {
        await (await this.createActivationAlert(job)).present();
      }
    });
  }

  protected finalizeJob(job: JobEntity) {
    return this.alone(async () => {
      const obstacle = await this.jobService.findObstacle(job);
      if (obstacle) await (await this.jobAlerts[obstacle]()).present();
      else await this.showFinalizeDialog(job);
    });
  }

  protected fillOutForms({ status }: JobEntity) {
    return this.alone(async () => {
      if (this.userRights.haveUpdateKolvaneFormUserRights()) {
        this.formsVisit.fromForms = false;
        this.open(status === 'NotActivated' ? 'JobActivationForms' : 'JobCompletionForms');
      } else {
        await (await this.jobAlerts.CreateNoUserRightToFillOutForm()).present();
      }
    });
  }

  protected override goBack() {
    const isNearby = this.jobListGuid() === this.jobLists.nearbyJobsVirtualListGuid;
    const list = isNearby ? 'JobLists' : 'JobList';
    return this.navigation.NavigateSideMenu(`${list}/${this.jobListGuid()}`);
  }

  private async showFinalizeDialog(job: JobEntity) {
    const doneDate = await CompleteJobDialogComponent.show(this.modals, job);
    if (!doneDate) return;
    await this.jobService.finalizeJob(job, doneDate);
    await this.showChangedJob(job);
  }

  private createActivationAlert(job: JobEntity) {
    return waitsForFormerJob(job)
      ? this.jobAlerts.createNotNextJobInJobSequenceAlert()
      : this.jobAlerts.createMissingFormsAlert();
  }

  private async showChangedJob({ guid }: JobEntity) {
    const reloaded = this.reload();
    if (!this.isPhone) {
      this.events.publish(EventTopic.RefreshLeftPanel);
      this.events.publish(EventTopic.RefreshJob, guid);
    }
    await reloaded;
    // The next step's button is under the finger now: the second half of a double tap is not meant for it.
    await new Promise((resolve) => setTimeout(resolve, DOUBLE_TAP));
  }
}
