import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonButton, IonContent, IonIcon, ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward } from 'ionicons/icons';
import type { FormFault } from '../../services/form-check.service';

/** Everything that keeps a form from being submitted. A tap on a line leads to its field. */
@Component({
  selector: 'form-faults',
  imports: [IonButton, IonContent, IonIcon, TranslatePipe],
  template: `
    <ion-content>
      <h1 id="form-faults-title">{{ 'FormWizard.Alert.Title' | translate }}</h1>
      @for (group of groups(); track group.text) {
        <p>{{ group.text | translate }}</p>
        <ul>
          @for (fault of group.faults; track $index) {
            <li>
              <button type="button" (click)="dismiss(fault)">
                <span>
                  <strong>{{ fault.name }}</strong>
                  @if (fault.message) {
                    <span class="message">{{ fault.message }}</span>
                  }
                </span>
                <ion-icon aria-hidden="true" [icon]="forward" />
              </button>
            </li>
          }
        </ul>
      }
      <div class="dialog-actions">
        <ion-button class="main-action" (click)="dismiss()">
          {{ 'FormWizard.Alert.Dismiss' | translate }}
        </ion-button>
      </div>
    </ion-content>
  `,
  styleUrl: './form-faults.component.scss',
  host: {
    class: 'ion-page',
    role: 'alertdialog',
    'aria-labelledby': 'form-faults-title',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFaultsComponent {
  /** Answers the fault to which the user wants to go. */
  static async show(
    modals: ModalController,
    faults: readonly FormFault[],
  ): Promise<FormFault | undefined> {
    const modal = await modals.create({
      component: FormFaultsComponent,
      componentProps: { faults },
    });
    await modal.present();
    const { data } = await modal.onDidDismiss<FormFault>();
    return data;
  }

  readonly faults = input<readonly FormFault[]>([]);

  protected readonly groups = computed(() =>
    [
      { text: 'FormWizard.Alert.ErrorMessage', faults: this.faults().filter((f) => f.isMissing) },
      { text: 'FormWizard.Alert.Invalid', faults: this.faults().filter((f) => !f.isMissing) },
    ].filter(({ faults }) => faults.length > 0),
  );
  protected readonly forward = chevronForward;
  private readonly modals = inject(ModalController);

  protected dismiss(fault?: FormFault) {
    return this.modals.dismiss(fault);
  }
}
