import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonButton, IonDatetime, ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { findCalendarLocale, getDate, getNewDateToday } from '@/tools/date-helpers';

/** The wall-clock time, without the zone that records write behind it. */
const PATTERN = 'YYYY-MM-DDTHH:mm:ss';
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
      [min]="minDate"
      [max]="maxDate"
      [value]="shown()"
      (ionChange)="onChange($event.detail.value)"
    >
      <span slot="time-label">{{ 'General.Time' | translate }}</span>
    </ion-datetime>
    <div class="dialog-actions">
      <ion-button fill="clear" (click)="answer(null)">{{ 'General.Clear' | translate }}</ion-button>
      <ion-button class="main-action" (click)="answer(shown())">{{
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

  protected readonly shown = computed(() => this.picked() ?? this.start());
  protected readonly locale = findCalendarLocale();
  protected readonly minDate = getNewDateToday().subtract(YEARS, 'year').format('YYYY-MM-DD');
  protected readonly maxDate = getNewDateToday().add(YEARS, 'year').format('YYYY-MM-DD');
  private readonly modals = inject(ModalController);
  private readonly picked = signal<string | undefined>(undefined);
  private readonly start = computed(() => {
    const stored = getDate(this.value() ?? '');
    return (stored.isValid() ? stored : getNewDateToday()).format(PATTERN);
  });

  protected onChange(value: string | string[] | null | undefined) {
    if (typeof value === 'string') this.picked.set(value);
  }

  protected answer(shown: string | null) {
    const pattern = this.withTime() ? 'YYYY-MM-DDTHH:mm:00[Z]' : 'YYYY-MM-DDT00:00:00[Z]';
    return this.modals.dismiss({ date: shown && getDate(shown).format(pattern) });
  }
}
