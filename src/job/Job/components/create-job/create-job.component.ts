import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import {
  IonBadge,
  IonButton,
  IonContent,
  IonFooter,
  IonHeader,
  IonInput,
  IonItem,
  IonLabel,
  IonList,
  IonListHeader,
  IonTextarea,
  IonToolbar,
  ModalController,
} from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { ComponentChoiceComponent } from '@/components/component-choice/component-choice.component';
import type { ComponentEntity } from '@/job/component/model/component.entity';
import { JobHistoryOverviewComponent } from '@/job/JobHistory/components/job-history-overview/job-history-overview.component';
import { DayPickerComponent } from '@/shared/components/day-picker.component';
import { OxaInputItemComponent } from '@/shared/components/oxa-input-item.component';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { RequiredIfDirective } from '@/shared/directives/required-if.directive';
import type { OptionsEntity } from '@/shared/options/model/options.entity';
import { DateTextPipe } from '@/shared/pipes/date-text.pipe';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { AlertService } from '@/shared/services/alert.service';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { toRecordDate } from '@/tools/date-helpers';
import { LatestLoad } from '@/tools/latest-load';
import { isEmpty, isNullOrEmpty } from '@/tools/values';
import type { JobEntity } from '../../model/job.entity';
import { setComponent } from '../../services/job-draft';
import {
  MANDATORY_PARTS,
  NewJobRulesService,
  type MandatoryPart,
} from '../../services/new-job-rules.service';
import { JobComponentBase } from '../job-component.base';

/** The job that is being made: what it still needs, and the way to each of its parts. */
@Component({
  selector: 'create-job',
  imports: [
    ComponentChoiceComponent,
    DateTextPipe,
    FormsModule,
    IonBadge,
    IonButton,
    IonContent,
    IonFooter,
    IonHeader,
    IonInput,
    IonItem,
    IonLabel,
    IonList,
    IonListHeader,
    IonTextarea,
    IonToolbar,
    JobHistoryOverviewComponent,
    NoNamePipe,
    OxaInputItemComponent,
    RequiredIfDirective,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './create-job.component.html',
  styleUrl: './create-job.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CreateJobComponent extends JobComponentBase {
  private readonly rules = inject(NewJobRulesService);
  private readonly userRights = inject(UserRightService);
  private readonly modals = inject(ModalController);
  private readonly messages = inject(AlertService);
  private readonly translate = inject(TranslateService);

  protected readonly options = signal<OptionsEntity | undefined>(undefined);
  protected readonly missing = signal<ReadonlySet<MandatoryPart>>(new Set());
  private readonly tests = new LatestLoad();

  protected override async afterJobLoaded() {
    this.options.set(await this.settings.getOptions(this.job()?.unitGuid));
    await this.refreshBrokenRules();
  }

  protected showItems() {
    return this.showsPart(this.userRights.haveItemUserRights());
  }

  protected showResources() {
    return this.showsPart(this.userRights.haveResourceUserRights());
  }

  protected showJobGroups() {
    return this.showsPart(this.userRights.haveJobGroupUserRights());
  }

  protected change(job: JobEntity, values: Partial<JobEntity>) {
    this.job.set(Object.assign(job, values));
    return this.refreshBrokenRules();
  }

  protected onScanned(job: JobEntity, component: ComponentEntity) {
    setComponent(job, component);
    return this.change(job, {});
  }

  protected pickNextDate(job: JobEntity) {
    return this.alone(async () => {
      const day = await DayPickerComponent.show(this.modals, job.nextDate, 100);
      if (day) await this.change(job, { nextDate: toRecordDate(day) });
    });
  }

  protected gotoJobTemplate({ componentGuid }: JobEntity) {
    if (!isNullOrEmpty(componentGuid)) return this.open('JobTemplateSearch');
    this.messages.showError(this.text('AlertMessage.SelectComponentBeforeJobTemplate'));
  }

  /** What the job has of a kind, or, when it has none, where to pick some. */
  protected openParts(parts: unknown[] | undefined, list: string, picker: string) {
    this.open(isEmpty(parts) ? picker : list);
  }

  protected createJob(job: JobEntity) {
    return this.alone(async () => {
      const missing = await this.rules.findMissing(job);
      if (missing.size > 0) return this.tellMissing(missing);
      if (await this.jobCreator.saveJob(job)) this.goBack();
    });
  }

  /** Out of the making of the job: who has not saved it yet is asked on the way. */
  protected override goBack() {
    const component = this.jobCreator.fromComponent && this.job()?.componentGuid;
    if (component) void this.navigation.NavigateMain(`MoveComponentSearch/${component}`);
    else void (this.isPhone ? this.navigation.GoHome() : this.navigation.closeDetail());
  }

  private refreshBrokenRules() {
    const job = this.job();
    if (!job) return Promise.resolve();
    return this.tests.run(
      () => this.rules.findMissing(job),
      (missing) => this.missing.set(missing),
    );
  }

  private tellMissing(missing: ReadonlySet<MandatoryPart>) {
    const names = [...missing].map((part) => this.text(MANDATORY_PARTS[part]));
    const message = [this.text('CreateJob.CreateJobError'), ...names].join('\n');
    this.messages.translateTitleAndShow('General.Title', message);
  }

  private text(key: string): string {
    return this.translate.instant(key) as string;
  }
}
