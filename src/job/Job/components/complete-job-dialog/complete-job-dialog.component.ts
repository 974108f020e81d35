import { ChangeDetectionStrategy, Component, inject, input, linkedSignal } from '@angular/core';
import { IonButton, IonIcon, ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import dayjs from 'dayjs';
import { calendarOutline } from 'ionicons/icons';
import { DayPickerComponent } from '@/shared/components/day-picker.component';
import { DateTextPipe } from '@/shared/pipes/date-text.pipe';
import { toRecordDate } from '@/tools/date-helpers';
import { isNullOrEmpty } from '@/tools/values';
import type { JobEntity } from '../../model/job.entity';

/** Asks whether the job is really to be finalized, and when it was done. */
@Component({
  selector: 'complete-job-dialog',
  imports: [DateTextPipe, IonButton, IonIcon, TranslatePipe],
  template: `
    <div class="question">
      <h1>{{ 'Job.FinalizeJobQuestion' | translate }}</h1>
      <p id="done-date">{{ 'Job.Done' | translate }}</p>
      <button type="button" aria-describedby="done-date" (click)="pickDay()">
        {{ selectedDate() | dateText: 'longDate' }}
        <ion-icon aria-hidden="true" [icon]="calendar" />
      </button>
    </div>
    <div class="dialog-actions">
      <ion-button fill="clear" (click)="onCancel()">{{ 'General.No' | translate }}</ion-button>
      <ion-button class="main-action" (click)="onConfirm()">
        {{ 'Job.Finalize' | translate }}
      </ion-button>
    </div>
  `,
  styleUrl: './complete-job-dialog.component.scss',
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CompleteJobDialogComponent {
  /** Answers with the done date; nothing when the user does not finalize the job after all. */
  static async show(modals: ModalController, job: JobEntity): Promise<Date | undefined> {
    const dialog = await modals.create({
      component: CompleteJobDialogComponent,
      componentProps: { job },
      cssClass: 'complete-job-dialog-css',
    });
    await dialog.present();
    const { data } = await dialog.onDidDismiss<Date>();
    return data;
  }

  readonly job = input.required<JobEntity>();

  /** At first the day noted on the job history, but never one to come; else this very moment. */
  protected readonly selectedDate = linkedSignal(() => {
    const noted = this.job().jobHistory?.doneDate;
    if (isNullOrEmpty(noted)) return new Date();
    const [day, today] = [dayjs(noted.slice(0, 10)), dayjs().startOf('day')];
    return (day.isAfter(today) ? today : day).toDate();
  });
  protected readonly calendar = calendarOutline;
  private readonly modals = inject(ModalController);

  protected async pickDay() {
    const day = await DayPickerComponent.show(this.modals, toRecordDate(this.selectedDate()));
    if (day) this.selectedDate.set(day);
  }

  protected onCancel() {
    return this.modals.dismiss();
  }

  protected onConfirm() {
    return this.modals.dismiss(this.selectedDate());
  }
}
