import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonButton, ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import type { WorkEntry } from '@/shared/changeLog/model/change-owner';
import type { Change } from '@/shared/changeLog/services/changes.service';
import { PictureComponent } from '@/shared/document/components/picture/picture.component';
import { DateTextPipe } from '@/shared/pipes/date-text.pipe';
import { ManhourPipe } from '@/shared/pipes/manhour.pipe';

type WayOut = 'delete' | 'keep' | 'send again';

/** Why a change was not taken, and what it would bring: it may have to be entered elsewhere. */
@Component({
  selector: 'change-dialog',
  imports: [DateTextPipe, DecimalPipe, IonButton, ManhourPipe, PictureComponent, TranslatePipe],
  templateUrl: './change-dialog.component.html',
  styleUrl: './change-dialog.component.scss',
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChangeDialogComponent {
  /** Answers what the user wants to be done; nothing when he leaves all as it is. */
  static async show(
    modals: ModalController,
    change: Change,
    work: readonly WorkEntry[],
  ): Promise<WayOut | undefined> {
    const dialog = await modals.create({
      component: ChangeDialogComponent,
      componentProps: { change, work },
      cssClass: 'picker-dialog',
    });
    await dialog.present();
    const { data } = await dialog.onDidDismiss<WayOut>();
    return data;
  }

  readonly change = input.required<Change>();
  readonly work = input<readonly WorkEntry[]>([]);

  private readonly modals = inject(ModalController);

  protected close(wayOut?: WayOut) {
    return this.modals.dismiss(wayOut);
  }
}
