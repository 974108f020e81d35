import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonButton, IonDatetime, ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import type { Dayjs } from 'dayjs';
import { findCalendarLocale, getDate, getNewDateToday } from '@/tools/date-helpers';

/** The wall-clock time, without the zone that records write behind it. */
const PATTERN = 'YYYY-MM-DDTHH:mm:ss';
const DAY = 'YYYY-MM-DD';
const YEARS = 20;

/** Asks for a day, or for a day and a time; the field's own rules are judged afterwards. */
@Component({
  selector: 'date-time-picker',
  imports: [IonButton, IonDatetime, TranslatePipe],
  template: `
    <h2>{{ caption() }}</h2>
    <ion-datetime
      size="cover"
      hourCycle="h23"
      [presentation]="withTime() ? 'date-time' : 'date'"
      [firstDayOfWeek]="1"
      [locale]="locale"
      [min]="minDate()"
      [max]="maxDate()"
      [value]="shown()"
      (ionChange)="onChange($event.detail.value)"
    >
      <span slot="time-label">{{ 'General.Time' | translate }}</span>
    </ion-datetime>
    <div class="dialog-actions">
      <ion-button fill="clear" (click)="answer(null)">{{ 'General.Clear' | translate }}</ion-button>
      <ion-button class="main-action" (click)="confirm()">{{
        'General.Ok' | translate
      }}</ion-button>
    </div>
  `,
  styles: `
    h2 {
      margin: 1rem 1rem 0;
      font-size: 1.125rem;
    }
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateTimePickerComponent {
  /** Answers nothing when the user leaves the date as it is. */
  static async show(
    modals: ModalController,
    componentProps: { caption: string; value?: string; withTime: boolean },
  ): Promise<{ date: string | null } | undefined> {
    const modal = await modals.create({
      component: DateTimePickerComponent,
      componentProps,
      cssClass: 'picker-dialog',
    });
    await modal.present();
    const { data } = await modal.onDidDismiss<{ date: string | null }>();
    return data;
  }

  readonly caption = input('');
  readonly value = input<string>();
  readonly withTime = input(false);

  protected readonly shown = computed(() => this.picked() ?? this.start().format(PATTERN));
  protected readonly locale = findCalendarLocale();
  /** What the field holds can be picked again, however long ago it was. */
  protected readonly minDate = computed(() => {
    const earliest = getNewDateToday().subtract(YEARS, 'year');
    return (this.start() < earliest ? this.start() : earliest).format(DAY);
  });
  protected readonly maxDate = computed(() => {
    const latest = getNewDateToday().add(YEARS, 'year');
    return (this.start() > latest ? this.start() : latest).format(DAY);
  });
  private readonly modals = inject(ModalController);
  private readonly picked = signal<string | undefined>(undefined);
  private readonly stored = computed(() => {
    const date = getDate(this.value() ?? '');
    return date.isValid() ? date : undefined;
  });
  private readonly start = computed(() => this.stored() ?? getNewDateToday());

  protected onChange(value: string | string[] | null | undefined) {
    if (typeof value === 'string') this.picked.set(value);
  }

  protected confirm() {
    if (this.stored() && !this.picked()) return this.modals.dismiss();
    const date = getDate(this.shown());
    const pattern = this.withTime()
      ? `${DAY}THH:mm:${this.findSeconds(date)}[Z]`
      : `${DAY}T00:00:00[Z]`;
    return this.answer(date.format(pattern));
  }

  protected answer(date: string | null) {
    return this.modals.dismiss({ date });
  }

  /** They cannot be picked: they stay with the minute to which they belong. */
  private findSeconds(date: Dayjs): string {
    const stored = this.stored();
    return stored?.format('HH:mm') === date.format('HH:mm') ? stored.format('ss') : '00';
  }
}
