import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
} from '@angular/core';
import { IonButton, ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { DateTextPipe } from '@/shared/pipes/date-text.pipe';
import { ManhourPipe, manhoursToNumber, splitManhours } from '@/shared/pipes/manhour.pipe';
import { NumberWheelComponent } from './number-wheel.component';
import { addHours, getMaxHours, moveToQuarter } from './picked-time';

/** Asks for hours and minutes: in big steps with the buttons, to the minute on the wheels. */
@Component({
  selector: 'manhour-picker',
  imports: [DateTextPipe, IonButton, ManhourPipe, NumberWheelComponent, TranslatePipe],
  templateUrl: './manhour-picker.component.html',
  styleUrl: './manhour-picker.component.scss',
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ManhourPickerComponent {
  /** Answers the hours once the user has confirmed them, and nothing when the dialog closes without. */
  static async show(
    modals: ModalController,
    componentProps: { manhour: number; day?: Date; isMoved?: boolean },
  ): Promise<number | undefined> {
    const modal = await modals.create({
      component: ManhourPickerComponent,
      componentProps,
      cssClass: 'picker-dialog',
    });
    await modal.present();
    const { data } = await modal.onDidDismiss<number>();
    return data;
  }

  readonly manhour = input(0);
  /** None when the hours are all that the user has on the job. */
  readonly day = input<Date>();
  /** Planned work can go to another day before it has hours. */
  readonly isMoved = input(false);

  protected readonly picked = linkedSignal(() => splitManhours(this.manhour()));
  protected readonly maxHours = computed(() => getMaxHours(splitManhours(this.manhour())));
  protected readonly pickedManhour = computed(() => {
    const { hours, minutes } = this.picked();
    return manhoursToNumber(hours, minutes);
  });
  /** Hours that were registered can be taken back; none cannot be registered. */
  protected readonly isNothing = computed(
    () => this.pickedManhour() === 0 && this.manhour() === 0 && !this.isMoved(),
  );

  private readonly modals = inject(ModalController);

  protected addHours(added: number) {
    this.picked.update((time) => addHours(time, added, this.maxHours()));
  }

  protected moveToQuarter(direction: 1 | -1) {
    this.picked.update((time) => moveToQuarter(time, direction, this.maxHours()));
  }

  protected setHours(hours: number) {
    this.picked.update(({ minutes }) => ({ hours, minutes }));
  }

  protected setMinutes(minutes: number) {
    this.picked.update(({ hours }) => ({ hours, minutes }));
  }

  protected cancel() {
    return this.modals.dismiss();
  }

  protected confirm() {
    return this.modals.dismiss(this.pickedManhour());
  }
}
