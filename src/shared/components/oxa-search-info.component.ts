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
    <div class="hint">
      <ion-icon src="./assets/images/search.svg" aria-hidden="true" />
      <div>
        <p class="find">{{ 'General.Find' | translate }} {{ capitalizedName() }}</p>
        <p class="quiet">{{ 'General.SearchAbove' | translate }} {{ lowerCaseName() }}</p>
      </div>
    </div>
  `,
  styles: `
    /* Else a page without other content would spread its search box and this over its height. */
    :host {
      flex: 1;
    }

    .hint {
      display: flex;
      align-items: center;
      gap: 1rem;
      padding: 0.75rem var(--gap);
    }

    p {
      margin: 0;
    }

    .find {
      font-size: 1.0625rem;
      font-weight: 600;
    }

    ion-icon {
      flex: none;
      color: var(--ion-color-primary);
      font-size: 2rem;
    }

    /* What stands below stays above the keyboard of a small phone. */
    @media (max-height: 25em) {
      .hint {
        padding-block: 0.375rem;
      }

      .find {
        display: none;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OxaSearchInfoComponent {
  /** The records in the plural, in the user's language. */
  readonly name = input('');
  readonly searchResults = input(0);

  protected readonly lowerCaseName = computed(() => this.name().toLowerCase());
  protected readonly capitalizedName = computed(() =>
    this.name().replace(/(^|\s)\S/g, (start) => start.toUpperCase()),
  );
}
