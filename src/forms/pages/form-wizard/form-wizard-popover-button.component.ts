import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  type OnInit,
  signal,
} from '@angular/core';
import { IonIcon, IonItem, IonLabel, IonList, PopoverController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { printOutline, trashOutline } from 'ionicons/icons';
import { FormStatus } from '@/shared/model/types';
import { PlatformService } from '@/shared/services/platform.service';
import { PrintService } from '@/shared/services/print.service';
import { isNullOrUndefined } from '@/tools/values';
import type { KolvaneFormEntity } from '../../model/kolvane-form.entity';
import { isReadOnlyForm } from '../../services/form-field.service';

type FormAction = 'reopen' | 'submit' | 'print' | 'delete';

/** What can be done with the open form as a whole. */
@Component({
  selector: 'form-wizard-popover-button',
  imports: [IonIcon, IonItem, IonLabel, IonList, TranslatePipe],
  template: `
    <ion-list lines="none">
      @if (showReopen()) {
        <ion-item button [detail]="false" (click)="choose('reopen')">
          <ion-icon
            slot="start"
            src="./assets/images/FormsApp_menu_Reopened.svg"
            aria-hidden="true"
          />
          <ion-label>{{ 'General.Reopen' | translate }}</ion-label>
        </ion-item>
      } @else if (showSubmit()) {
        <ion-item button [detail]="false" (click)="choose('submit')">
          <ion-icon
            slot="start"
            src="./assets/images/FormsApp_menu_Submitted.svg"
            aria-hidden="true"
          />
          <ion-label>{{ 'FormWizard.Submit' | translate }}</ion-label>
        </ion-item>
      }
      <ion-item button [detail]="false" [disabled]="!printIsAvailable()" (click)="choose('print')">
        <ion-icon slot="start" [icon]="icons.print" aria-hidden="true" />
        <ion-label>{{ 'Print.Print' | translate }}</ion-label>
      </ion-item>
      @if (showDelete()) {
        <ion-item button [detail]="false" (click)="choose('delete')">
          <ion-icon slot="start" [icon]="icons.delete" aria-hidden="true" />
          <ion-label>{{ 'General.Delete' | translate }}</ion-label>
        </ion-item>
      }
    </ion-list>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormWizardPopoverButton implements OnInit {
  /** Answers nothing when the user closes the menu without a choice. */
  static async show(
    popovers: PopoverController,
    event: Event,
    Form: KolvaneFormEntity,
  ): Promise<FormAction | undefined> {
    const popover = await popovers.create({
      component: FormWizardPopoverButton,
      componentProps: { Form },
      event,
    });
    await popover.present();
    const { data } = await popover.onDidDismiss<FormAction>();
    return data;
  }

  readonly Form = input.required<KolvaneFormEntity>();

  protected readonly showReopen = computed(() => this.Form().status === FormStatus.Rejected);
  protected readonly showSubmit = computed(() => !isReadOnlyForm(this.Form()));
  protected readonly showDelete = computed(() =>
    isNullOrUndefined(this.Form().jobFormTemplateGuid),
  );
  protected readonly printIsAvailable = signal(false);
  protected readonly icons = { delete: trashOutline, print: printOutline };

  private readonly popovers = inject(PopoverController);
  private readonly printing = inject(PrintService);
  private readonly platform = inject(PlatformService);

  /** The server draws the form; a desktop browser shows it instead. */
  async ngOnInit() {
    const canPrint = this.platform.isOnline() && (await this.printing.isAvailable());
    this.printIsAvailable.set(canPrint || this.platform.isDesktop());
  }

  protected choose(action: FormAction) {
    return this.popovers.dismiss(action);
  }
}
