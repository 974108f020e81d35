import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
} from '@angular/core';
import { IonContent, IonHeader, IonListHeader, IonTextarea, ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { ConfirmHeaderComponent } from '@/shared/components/oxa-confirm-header.component';
import { isNullOrEmpty } from '@/tools/values';

/** Shows one remark; its author can change it. */
@Component({
  selector: 'jobhistory-response-edit',
  imports: [
    ConfirmHeaderComponent,
    IonContent,
    IonHeader,
    IonListHeader,
    IonTextarea,
    TranslatePipe,
  ],
  template: `
    <ion-header>
      <oxa-confirm-header
        [title]="title()"
        [confirmText]="'General.Save' | translate"
        [hideConfirm]="readOnly()"
        [disableConfirm]="!inputValid()"
        (cancel)="onCancel()"
        (confirm)="onConfirm()"
      />
    </ion-header>
    <ion-content>
      <ion-list-header>{{ 'JobHistory.Remarks' | translate }}</ion-list-header>
      @if (readOnly()) {
        <p class="long-text">{{ text() }}</p>
      } @else {
        <ion-textarea
          autocapitalize="sentences"
          [attr.aria-label]="'JobHistory.Remarks' | translate"
          [value]="edited()"
          (ionInput)="edited.set($event.detail.value ?? '')"
        />
      }
    </ion-content>
  `,
  styles: `
    ion-textarea {
      --padding-start: var(--gap);
      --padding-end: var(--gap);
      height: calc(100% - 2.5rem);
      font-size: 1.125rem;
    }
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistoryResponseEditComponent {
  /** Answers the changed text once the user has saved it, and nothing otherwise. */
  static async show(
    modals: ModalController,
    componentProps: { title: string; text: string; readOnly: boolean },
  ): Promise<string | undefined> {
    const modal = await modals.create({
      component: JobHistoryResponseEditComponent,
      componentProps,
    });
    await modal.present();
    const { data } = await modal.onDidDismiss<string>();
    return data;
  }

  readonly title = input('');
  readonly text = input('');
  readonly readOnly = input(false);

  protected readonly edited = linkedSignal(() => this.text());
  protected readonly inputValid = computed(
    () => this.edited() !== this.text() && !isNullOrEmpty(this.edited()),
  );

  private readonly modals = inject(ModalController);

  protected onCancel() {
    return this.modals.dismiss();
  }

  protected onConfirm() {
    return this.modals.dismiss(this.edited());
  }
}
