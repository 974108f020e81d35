import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonChip, IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { cssColor, readableCssColor } from './chip-color';

/** A label in a colour of its own; it does not react to taps. */
@Component({
  selector: 'oxa-chip',
  imports: [IonChip, IonIcon, TranslatePipe],
  template: `
    <ion-chip [outline]="true" [style.--color]="textColor()" [style.border-color]="css()">
      @if (icon(); as picture) {
        <ion-icon [src]="picture" aria-hidden="true" />
      }
      @if (text(); as key) {
        {{ key | translate }}
      }
    </ion-chip>
  `,
  styles: `
    ion-chip {
      border-width: 2px;
      color: var(--color);
      font-size: min(1rem, 6vw);
      pointer-events: none;
    }

    ion-icon[class] {
      margin: 0 0.375rem 0 0;
      color: inherit;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OxaChipComponent {
  readonly color = input<number | null>();
  /** A translation key; any other text shows as it is. */
  readonly text = input('');
  readonly icon = input<string>();

  protected readonly css = computed(() => cssColor(this.color()));
  protected readonly textColor = computed(() => readableCssColor(this.color()));
}
