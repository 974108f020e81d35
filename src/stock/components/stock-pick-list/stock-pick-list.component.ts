import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { IonHeader, IonIcon } from '@ionic/angular';
import { checkmark } from 'ionicons/icons';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { RowOfDirective } from '@/shared/components/virtual-list/row-of.directive';
import { VirtualListComponent } from '@/shared/components/virtual-list/virtual-list.component';
import { NavigationService } from '@/tools/navigation.service';

export interface Choice {
  guid: string;
  caption: string;
}

/** A page from which the user picks one of several; he returns with his choice, or without. */
@Component({
  selector: 'stock-pick-list',
  imports: [IonHeader, IonIcon, RowOfDirective, ToolbarComponent, VirtualListComponent],
  template: `
    <ion-header>
      <oxa-toolbar [showBackButton]="true" [title]="title()" (back)="navigation.GoBack()" />
    </ion-header>
    <oxa-virtual-list [estimatedHeight]="57" [items]="choices()">
      <ng-template let-choice [rowOf]="choices()">
        <button
          class="record-row"
          type="button"
          [attr.aria-pressed]="choice.guid === chosenGuid()"
          (click)="pick(choice)"
        >
          {{ choice.caption }}
          @if (choice.guid === chosenGuid()) {
            <ion-icon [icon]="check" aria-hidden="true" />
          }
        </button>
      </ng-template>
    </oxa-virtual-list>
  `,
  styles: `
    :host {
      display: contents;
    }

    .record-row {
      position: relative;
      padding: 1rem 3.5rem 1rem var(--gap);
      font-size: 1rem;
    }

    ion-icon {
      position: absolute;
      inset-inline-end: var(--gap);
      color: var(--link);
      font-size: 1.5rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StockPickListComponent {
  readonly title = input.required<string>();
  readonly choices = input.required<readonly Choice[]>();
  readonly chosenGuid = input<string>();
  readonly picked = output<string>();

  protected readonly navigation = inject(NavigationService);
  protected readonly check = checkmark;

  protected pick({ guid }: Choice) {
    this.picked.emit(guid);
    this.navigation.GoBack();
  }
}
