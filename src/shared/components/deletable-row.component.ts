import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonItemOption, IonItemOptions, IonItemSliding } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';

/** An `ion-item`, its content, that can be swiped aside to be deleted. */
@Component({
  selector: 'oxa-deletable-row',
  imports: [IonItemOption, IonItemOptions, IonItemSliding, TranslatePipe],
  template: `
    <ion-item-sliding [disabled]="disabled()">
      <ng-content />
      <ion-item-options side="end">
        <ion-item-option color="danger" (click)="delete.emit()">
          {{ 'General.Delete' | translate }}
        </ion-item-option>
      </ion-item-options>
    </ion-item-sliding>
  `,
  styles: ':host { display: block; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeletableRowComponent {
  readonly disabled = input(false);
  readonly delete = output<void>();
}
