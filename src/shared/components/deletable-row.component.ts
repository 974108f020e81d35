import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { IonItemOption, IonItemOptions, IonItemSliding } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { AlertService } from '../services/alert.service';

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

  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);

  /** For a row that a tap does not open: not everybody finds the swipe, and no keyboard does. */
  async ask() {
    if (this.disabled()) return;
    const question = this.translate.instant('KolvaneForm.TableDeleteRow') as string;
    if (await this.alerts.showConfirmationDialog(undefined, question)) this.delete.emit();
  }
}
