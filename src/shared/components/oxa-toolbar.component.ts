import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonButton, IonButtons, IonIcon, IonToolbar } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { add, arrowBack, menu } from 'ionicons/icons';
import { goBackWithBackButton } from '@/tools/back-button';

/**
 * The bar at the top of a page, inside its `ion-header`. More buttons can be given as content:
 * `<ion-buttons slot="end">` with `ion-button`s.
 */
@Component({
  selector: 'oxa-toolbar',
  imports: [IonButton, IonButtons, IonIcon, IonToolbar, TranslatePipe],
  template: `
    <ion-toolbar>
      <ion-buttons slot="start">
        @if (showMenuButton()) {
          <ion-button [attr.aria-label]="'General.Menu' | translate" (click)="openMenu.emit()">
            <ion-icon slot="icon-only" [icon]="icons.menu" aria-hidden="true" />
          </ion-button>
        }
        @if (showBackButton()) {
          <ion-button [attr.aria-label]="'General.Back' | translate" (click)="back.emit()">
            <ion-icon slot="icon-only" [icon]="icons.back" aria-hidden="true" />
          </ion-button>
        }
      </ion-buttons>
      <h1 class="bar-title" [class.long]="title().length > 24">
        <span>{{ title() }}</span>
      </h1>
      <ng-content select="ion-buttons" />
      @if (showAddButton()) {
        <ion-buttons slot="end">
          <ion-button [attr.aria-label]="'General.Add' | translate" (click)="add.emit()">
            <ion-icon slot="icon-only" [icon]="icons.add" aria-hidden="true" />
          </ion-button>
        </ion-buttons>
      }
    </ion-toolbar>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ToolbarComponent {
  readonly title = input('');
  readonly showMenuButton = input(false);
  readonly showBackButton = input(false);
  readonly showAddButton = input(false);

  readonly openMenu = output<void>();
  readonly back = output<void>();
  readonly add = output<void>();

  protected readonly icons = { menu, back: arrowBack, add };

  constructor() {
    goBackWithBackButton(this.showBackButton, () => this.back.emit());
  }
}
