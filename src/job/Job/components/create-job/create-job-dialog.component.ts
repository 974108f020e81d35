import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton, ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { holdBackButton } from '@/tools/back-button';

type Status = 'Open' | 'Final';

/** Asks whether the work of a new job is still to be done. */
@Component({
  selector: 'create-job-dialog',
  imports: [IonButton, TranslatePipe],
  template: `
    <h1>{{ 'CreateJob.AddNewJob' | translate }}</h1>
    <p>{{ 'CreateJob.JobHeadertext' | translate }}</p>
    @for (choice of choices; track choice.status) {
      <button type="button" (click)="buttonClicked(choice.status)">
        <img alt="" [src]="'./assets/images/' + choice.picture" />
        <span>{{ choice.text | translate }}</span>
      </button>
    }
    <div class="dialog-actions">
      <ion-button fill="clear" (click)="dismiss()">{{ 'General.Cancel' | translate }}</ion-button>
    </div>
  `,
  styleUrl: './create-job-dialog.component.scss',
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CreateJobDialogComponent {
  /** Answers "Final" for work that is done already; nothing when the user cancels. */
  static async show(modals: ModalController): Promise<Status | undefined> {
    const dialog = await modals.create({
      component: CreateJobDialogComponent,
      cssClass: 'picker-dialog',
      backdropDismiss: false,
    });
    await dialog.present();
    const { data } = await dialog.onDidDismiss<Status>();
    return data;
  }

  protected readonly choices: { status: Status; text: string; picture: string }[] = [
    { status: 'Open', text: 'CreateJob.JobNotFinalizedYet', picture: 'job_todo.svg' },
    { status: 'Final', text: 'CreateJob.JobFinalized', picture: 'job_finalized.svg' },
  ];
  private readonly modals = inject(ModalController);

  constructor() {
    holdBackButton(() => this.dismiss());
  }

  protected buttonClicked(status: Status) {
    return this.modals.dismiss(status);
  }

  protected dismiss() {
    return this.modals.dismiss();
  }
}
