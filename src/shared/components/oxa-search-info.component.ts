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
      <p class="find">{{ 'General.Find' | translate }} {{ capitalizedName() }}</p>
      <p class="quiet">{{ 'General.SearchAbove' | translate }} {{ lowerCaseName() }}</p>
      <ion-icon src="./assets/images/search.svg" aria-hidden="true" />
    </div>
  `,
  styles: `
    .hint {
      padding: 2.5rem 1.5rem;
      text-align: center;
    }

    .find {
      margin-bottom: 0.25rem;
      font-size: 1.25rem;
      font-weight: 600;
    }

    ion-icon {
      margin-top: 1rem;
      color: var(--ion-color-primary);
      font-size: 4rem;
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
