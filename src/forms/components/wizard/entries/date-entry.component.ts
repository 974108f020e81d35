import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  output,
} from '@angular/core';
import { ModalController } from '@ionic/angular';
import { calendarOutline } from 'ionicons/icons';
import type { DateFormatTypes } from '@/shared/model/types';
import { formatDate, getDateFormat, hasTime } from '../../../model/date-formats';
import { FormFieldButtonComponent } from '../form-field-helper/form-field-button.component';
import { DateTimePickerComponent } from './date-time-picker.component';

/** A date is shown in its field's format, and picked in a dialog. */
@Component({
  selector: 'date-entry',
  imports: [FormFieldButtonComponent],
  template: `
    <form-field-button
      [caption]="caption()"
      [mandatory]="mandatory()"
      [error]="error()"
      [disabled]="readOnly()"
      [icon]="icon"
      (tap)="pick()"
    >
      {{ text() }}
    </form-field-button>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateEntryComponent {
  readonly caption = input<string | null>();
  readonly mandatory = input(false);
  readonly error = input<string | null>();
  readonly readOnly = input(false);
  readonly format = input<`${DateFormatTypes}` | null>();
  readonly value = input<unknown>();
  /** The date as records hold it; nothing when the user has cleared it. */
  readonly picked = output<string | null>();

  protected readonly text = computed(() => formatDate(this.value(), getDateFormat(this.format())));
  protected readonly icon = calendarOutline;
  private readonly modals = inject(ModalController);
  private readonly life = inject(DestroyRef);

  protected async pick() {
    const answer = await DateTimePickerComponent.show(this.modals, {
      caption: this.caption() ?? '',
      value: this.value() ? String(this.value()) : undefined,
      withTime: hasTime(this.format()),
    });
    // The user may have turned the page before the picker came up.
    if (answer && !this.life.destroyed) this.picked.emit(answer.date);
  }
}
