/*
 * Shows a list of captions under a toolbar and reports the guid of the row that was tapped. The
 * page around it supplies the choices and stores the result; this component keeps no selection of
 * its own and merely marks the row whose guid equals `chosenGuid`. The back button leaves without
 * reporting anything.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { IonHeader } from '@ionic/angular';
import { OxaCheckboxComponent } from '@/shared/components/oxa-checkbox.component';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { RowOfDirective } from '@/shared/components/virtual-list/row-of.directive';
import { VirtualListComponent } from '@/shared/components/virtual-list/virtual-list.component';
import { NavigationService } from '@/tools/navigation.service';

/**
 * The guid is what is reported and compared with `chosenGuid`; the caption is for display alone.
 */
interface Choice {
  guid: string;
  caption: string;
}

/** A page from which the user picks one of several; he returns with his choice, or without. */
@Component({
  selector: 'stock-pick-list',
  imports: [
    IonHeader,
    OxaCheckboxComponent,
    RowOfDirective,
    ToolbarComponent,
    VirtualListComponent,
  ],
  template: `
    <ion-header>
      <oxa-toolbar [showBackButton]="true" [title]="title()" (back)="goBack()" />
    </ion-header>
    @if (choices(); as choices) {
      <oxa-virtual-list [estimatedHeight]="57" [items]="choices">
        <ng-template let-choice [rowOf]="choices">
          <oxa-checkbox
            [checked]="choice.guid === chosenGuid()"
            [label]="choice.caption"
            (checkedChange)="pick(choice)"
          />
        </ng-template>
      </oxa-virtual-list>
    }
  `,
  styles: ':host { display: contents; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StockPickListComponent {
  readonly title = input.required<string>();
  /** Nothing until they have been read. */
  readonly choices = input.required<readonly Choice[] | undefined>();
  /**
   * May be missing when nothing has been chosen yet; then no row is marked.
   */
  readonly chosenGuid = input<string>();
  readonly picked = output<string>();

  private readonly navigation = inject(NavigationService);

  /**
   * The guid goes out before the navigation starts. An output calls its listeners at once, so the
   * parent has stored the choice by the time the user returns to the page that shows it.
   */
  protected pick({ guid }: Choice) {
    this.picked.emit(guid);
    this.goBack();
  }

  protected goBack() {
    this.navigation.GoBack(this);
  }
}
