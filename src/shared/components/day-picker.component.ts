import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonButton, IonDatetime, ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import dayjs from 'dayjs';
import {
  findCalendarLocale,
  getDatePickerMaximunDate,
  getDatePickerMinimunDate,
} from '@/tools/date-helpers';

/** Asks for the day on which something was done: today, unless told otherwise. */
@Component({
  selector: 'day-picker',
  imports: [IonButton, IonDatetime, TranslatePipe],
  template: `
    <h1 class="only-heard">{{ 'General.Date' | translate }}</h1>
    <ion-datetime
      presentation="date"
      size="cover"
      [firstDayOfWeek]="1"
      [locale]="locale"
      [min]="min"
      [max]="max()"
      [value]="day() ?? today"
      (ionChange)="onChange($event.detail.value)"
    />
    <div class="dialog-actions">
      <ion-button fill="clear" (click)="cancel()">{{ 'General.Cancel' | translate }}</ion-button>
      <ion-button class="main-action" (click)="confirm()">{{
        'General.Ok' | translate
      }}</ion-button>
    </div>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DayPickerComponent {
  /** Answers the start of the day that the user confirmed. `recordDate` is a date as records hold it. */
  static async show(
    modals: ModalController,
    recordDate?: string | null,
    yearsAhead = 0,
  ): Promise<Date | undefined> {
    const modal = await modals.create({
      component: DayPickerComponent,
      componentProps: { day: recordDate?.slice(0, 10), yearsAhead },
      cssClass: 'picker-dialog',
    });
    await modal.present();
    const { data } = await modal.onDidDismiss<string>();
    return data === undefined ? undefined : dayjs(data).startOf('day').toDate();
  }

  /** Such as 2020-01-31. */
  readonly day = input<string>();
  /** Where a day to come may be picked. */
  readonly yearsAhead = input(0);

  protected readonly locale = findCalendarLocale();
  protected readonly min = getDatePickerMinimunDate();
  protected readonly today = getDatePickerMaximunDate();
  protected readonly max = computed(() => getDatePickerMaximunDate(this.yearsAhead()));
  private readonly picked = signal<string | undefined>(undefined);
  private readonly modals = inject(ModalController);

  protected onChange(value: string | string[] | null | undefined) {
    if (typeof value === 'string') this.picked.set(value);
  }

  protected cancel() {
    return this.modals.dismiss();
  }

  protected confirm() {
    return this.modals.dismiss(this.picked() ?? this.day() ?? this.today);
  }
}
