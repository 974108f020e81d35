import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader, IonList, IonListHeader, ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { ManhourPipe } from '@/shared/pipes/manhour.pipe';
import { toRecordDate } from '@/tools/date-helpers';
import { JobHistoryResourceEntity } from '../../model/job-history-resource.entity';
import type { JobHistoryEntity } from '../../model/job-history.entity';
import { JobHistoryResourceService } from '../../services/job-history-resource.service';
import { sumManhours, withoutDeleted } from '../../services/job-history-totals';
import { AddButtonComponent } from '@/shared/components/add-button/add-button.component';
import { DayPickerComponent } from '@/shared/components/day-picker.component';
import { JobHistoryComponentBase } from '../job-history-component.base';
import { JobHistoryResourceItemComponent } from '../job-history-resource-item/job-history-resource-item.component';
import { ManhourPickerComponent } from '../manhour-picker/manhour-picker.component';

/** The hours on a job. Users register their own: one line each, or one a day where the unit wants that. */
@Component({
  selector: 'jobhistory-resources',
  imports: [
    AddButtonComponent,
    IonContent,
    IonHeader,
    IonList,
    IonListHeader,
    JobHistoryResourceItemComponent,
    ManhourPipe,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './job-history-resources.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistoryResourcesComponent extends JobHistoryComponentBase {
  private readonly registrations = inject(JobHistoryResourceService);
  private readonly modals = inject(ModalController);

  protected readonly registerHoursOverDays = signal(false);
  protected readonly myRegistrations = signal<JobHistoryResourceEntity[]>([]);
  protected readonly otherRegistrations = signal<JobHistoryResourceEntity[]>([]);
  protected readonly myManhours = computed(() => sumManhours(this.myRegistrations()));

  protected override async afterJobHistorySet(jobHistory: JobHistoryEntity) {
    const { registerHoursOverDays } = await this.settings.getOptions(jobHistory.unitGuid);
    this.registerHoursOverDays.set(registerHoursOverDays === true);
    const service = this.jobHistoryService;
    this.myRegistrations.set(await service.getRegistrationsForCurrentUser(jobHistory));
    const others = await service.getRegistrationsForOtherUsers(jobHistory);
    this.otherRegistrations.set(withoutDeleted(others));
  }

  protected onAddClick(jobHistory: JobHistoryEntity) {
    return this.alone(async () => {
      if (!this.registerHoursOverDays()) {
        return this.editManhours(jobHistory, this.myRegistrations()[0]);
      }
      const day = await DayPickerComponent.show(this.modals);
      if (!day) return;
      const existing = await this.jobHistoryService.getExistingRegistrationForDate(day, jobHistory);
      await this.editManhours(jobHistory, existing, day);
    });
  }

  protected onEdit(jobHistory: JobHistoryEntity, registration: JobHistoryResourceEntity) {
    return this.alone(async () => {
      if (!this.registerHoursOverDays()) return this.editManhours(jobHistory, registration);
      const day = await DayPickerComponent.show(this.modals, registration.resourceDoneDate);
      if (day) await this.editManhours(jobHistory, registration, day);
    });
  }

  protected async onDelete(jobHistory: JobHistoryEntity, registration: JobHistoryResourceEntity) {
    if (this.createMode()) {
      jobHistory.resources = jobHistory.resources?.filter((other) => other !== registration);
    } else {
      await this.finishBeforeLeaving(this.registrations.markDeleted(registration));
    }
    await this.reload();
  }

  /** Nothing is changed, the day included, before the hours are confirmed. */
  private async editManhours(
    jobHistory: JobHistoryEntity,
    existing?: JobHistoryResourceEntity,
    day?: Date,
  ) {
    const registration =
      existing ?? (await this.jobHistoryService.createJobHistoryResourceForCurrentUser(jobHistory));
    const resourceDoneDate = day ? toRecordDate(day) : registration.resourceDoneDate;
    const manhour = await ManhourPickerComponent.show(this.modals, {
      manhour: registration.manhour ?? 0,
      day,
      isMoved: !!existing && !isSameDay(resourceDoneDate, existing.resourceDoneDate),
    });
    if (manhour === undefined) return;
    const changes = { manhour, resourceDoneDate };
    await this.store(
      jobHistory,
      Object.assign(new JobHistoryResourceEntity(), registration, changes),
    );
    await this.reload();
  }

  private async store(jobHistory: JobHistoryEntity, registration: JobHistoryResourceEntity) {
    if (!this.createMode()) {
      await this.finishBeforeLeaving(this.registrations.storeWithChange(registration));
      return;
    }
    const stored = jobHistory.resources ?? [];
    const place = stored.findIndex(({ guid }) => guid === registration.guid);
    jobHistory.resources = place < 0 ? [...stored, registration] : stored.with(place, registration);
  }
}

function isSameDay(a: string | null | undefined, b: string | null | undefined): boolean {
  return a?.slice(0, 10) === b?.slice(0, 10);
}
