/*
 * Opens a small menu at the tapped button and turns the way it closes into a yes or no. The menu
 * itself deletes nothing: show waits for the dismissal, and the caller acts on its answer.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonIcon, IonItem, IonLabel, IonList, PopoverController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { saveOutline, trashOutline } from 'ionicons/icons';

/** What can be done with the photo on screen. */
@Component({
  selector: 'photo-editor-popover',
  imports: [IonIcon, IonItem, IonLabel, IonList, TranslatePipe],
  template: `
    <ion-list lines="none">
      <ion-item button [detail]="false" [disabled]="readOnly()" (click)="delete()">
        <ion-icon slot="start" [icon]="icons.delete" aria-hidden="true" />
        <ion-label>{{ 'General.Delete' | translate }}</ion-label>
      </ion-item>
      <ion-item disabled>
        <ion-icon slot="start" [icon]="icons.save" aria-hidden="true" />
        <ion-label>{{ 'Photo.SaveLocally' | translate }}</ion-label>
      </ion-item>
    </ion-list>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoEditorPopoverComponent {
  /** Answers whether the photo is to be deleted. */
  static async show(
    popovers: PopoverController,
    event: Event,
    readOnly: boolean,
  ): Promise<boolean> {
    const popover = await popovers.create({
      component: PhotoEditorPopoverComponent,
      componentProps: { readOnly },
      event,
    });
    await popover.present();
    // Closing the menu in another way, such as a tap beside it, brings other data or none and so
    // counts as no.
    return (await popover.onDidDismiss<string>()).data === 'deleted';
  }

  /**
   * Filled from componentProps in show; true disables the delete item.
   */
  readonly readOnly = input(false);

  protected readonly icons = { delete: trashOutline, save: saveOutline };

  private readonly popovers = inject(PopoverController);

  /**
   * The word must be the one that show compares with, or the choice is lost.
   */
  protected delete() {
    return this.popovers.dismiss('deleted');
  }
}
