import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonIcon, IonListHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';

/** What a search page shows before its first search, where it has too many records to list them all. */
@Component({
  selector: 'oxa-search-info',
  imports: [IonIcon, IonListHeader, TranslatePipe],
  template: `
    <ion-list-header>
      {{ 'General.NumberOf' | translate }} {{ lowerCaseName() }}: {{ searchResults() }}
    </ion-list-header>
    <p>
      <ion-icon src="./assets/images/search.svg" aria-hidden="true" />
      {{ 'General.SearchAbove' | translate }} {{ lowerCaseName() }}
    </p>
  `,
  styles: `
    /* Else a page without other content would spread its search box and this over its height. */
    :host {
      flex: 1;
    }

    /* Low: the planned items below stay above the keyboard. */
    p {
      display: flex;
      align-items: center;
      gap: 0.5rem;
      margin: 0;
      padding: 0.375rem var(--gap);
      color: var(--text-quiet);
      font-size: 0.875rem;
    }

    ion-icon {
      flex: none;
      color: var(--ion-color-primary);
      font-size: 1.25rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OxaSearchInfoComponent {
  /** The records in the plural, in the user's language. */
  readonly name = input('');
  readonly searchResults = input(0);

  protected readonly lowerCaseName = computed(() => this.name().toLowerCase());
}
