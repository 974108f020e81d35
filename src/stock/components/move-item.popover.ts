import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonIcon, IonItem, IonLabel, PopoverController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';

/** What else can be done with the stock at a place. */
@Component({
  selector: 'move-item-popover',
  imports: [IonIcon, IonItem, IonLabel, TranslatePipe],
  template: `
    <ion-item button class="action" lines="none" [detail]="false" (click)="click()">
      <ion-icon slot="start" src="./assets/images/move_item.svg" aria-hidden="true" />
      <ion-label>{{ 'Stock.MoveItem' | translate }}</ion-label>
    </ion-item>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MoveItemPopover {
  /** True when the user wants to move the item. */
  static async show(popovers: PopoverController, event: Event): Promise<boolean> {
    const popover = await popovers.create({ component: MoveItemPopover, event });
    await popover.present();
    const { data } = await popover.onDidDismiss<boolean>();
    return data === true;
  }

  private readonly popovers = inject(PopoverController);

  protected click() {
    return this.popovers.dismiss(true);
  }
}
