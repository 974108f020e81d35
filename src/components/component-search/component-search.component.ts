import {
  ChangeDetectionStrategy,
  Component,
  effect,
  inject,
  input,
  type OnInit,
  output,
  signal,
  untracked,
} from '@angular/core';
import { IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import type { ComponentEntity } from '@/job/component/model/component.entity';
import { ComponentService } from '@/job/component/services/component.service';
import { OxaCheckboxComponent } from '@/shared/components/oxa-checkbox.component';
import { OxaSearchBarComponent } from '@/shared/components/oxa-searchbar.component';
import { OxaSearchInfoComponent } from '@/shared/components/oxa-search-info.component';
import { RowOfDirective } from '@/shared/components/virtual-list/row-of.directive';
import { VirtualListComponent } from '@/shared/components/virtual-list/virtual-list.component';
import { FormatComponentStructurePipe } from '@/shared/pipes/component-structure.pipe';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { listenTo } from '@/shared/services/events.service';
import { PlatformService } from '@/shared/services/platform.service';
import { EventTopic } from '@/tools/event-topics';
import type { FoundRows } from '@/tools/found-rows';
import { LatestLoad } from '@/tools/latest-load';

interface Search {
  text: string;
  isQr?: boolean;
  isSubmitted?: boolean;
}

interface Found {
  text: string;
  count: number;
  /** Missing where there are too many to list. */
  components?: FoundRows<ComponentEntity>;
}

/** Finds a component of a unit by text or by its label, and tells which one the user taps. */
@Component({
  selector: 'component-search',
  imports: [
    FormatComponentStructurePipe,
    IonSpinner,
    NoNamePipe,
    OxaCheckboxComponent,
    OxaSearchBarComponent,
    OxaSearchInfoComponent,
    RowOfDirective,
    TranslatePipe,
    VirtualListComponent,
  ],
  templateUrl: './component-search.component.html',
  styles: ':host { display: flex; flex: 1; flex-direction: column; min-height: 0; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ComponentSearchComponent implements OnInit {
  readonly unitGuid = input.required<string>();
  /** What is looked for, in the user's language. */
  readonly searchTitle = input.required<string>();
  /** The rows have a box to tick; this one is ticked. An empty text ticks none. */
  readonly pickedGuid = input<string>();
  /** The component that is on view beside the list. */
  readonly selectedGuid = input<string>();
  /** Opens with the last search for components, wherever that was made. */
  readonly goesOn = input(false);

  readonly pick = output<ComponentEntity>();

  private readonly components = inject(ComponentService);
  protected readonly maxStrucureLength = inject(PlatformService).isPhone() ? 50 : 100;

  protected readonly found = signal<Found | undefined>(undefined);
  protected readonly searching = signal(false);
  protected readonly restored = signal<Search | undefined>(undefined);
  private readonly loads = new LatestLoad();
  private search?: Search;

  constructor() {
    effect(() => {
      this.unitGuid();
      untracked(() => this.load());
    });
    listenTo(EventTopic.RefreshLeftPanel, () => this.load());
  }

  ngOnInit() {
    const { lastSearchValue: text, lastSearchWasQr: isQr, searchSubmit } = this.components;
    if (!this.goesOn() || !text) return;
    this.search = { text, isQr, isSubmitted: isQr && searchSubmit };
    this.restored.set(this.search);
  }

  protected onSearch(search: Search) {
    const { text, isQr = false, isSubmitted = false } = search;
    if (!text && !isSubmitted) return this.clear();
    // The search box reports a text that it was given as if that had been typed.
    const isKnown = text === this.search?.text && isQr === this.search.isQr;
    if (isKnown && !isSubmitted) return;
    this.search = { text, isQr, isSubmitted };
    if (this.goesOn()) {
      this.components.lastSearchValue = text;
      this.components.lastSearchWasQr = isQr;
      this.components.searchSubmit = isSubmitted;
    }
    void this.load();
  }

  protected clear() {
    this.search = undefined;
    if (this.goesOn()) this.components.lastSearchValue = '';
    void this.load();
  }

  private async load() {
    this.searching.set(true);
    try {
      await this.loads.run(
        () => this.find(this.search),
        (found) => {
          this.found.set(found);
          this.searching.set(false);
        },
      );
    } catch (error) {
      this.searching.set(false);
      throw error;
    }
  }

  private async find(search: Search | undefined): Promise<Found> {
    const unitGuid = this.unitGuid();
    const { text, isQr, isSubmitted }: Search = search ?? { text: '' };
    const { maxAutoSearchNumber, maxSearchResultsToShow: most } = BaseDatabaseEntity;
    if (!search) {
      const count = await this.components.getCountForUnit(unitGuid);
      if (count > maxAutoSearchNumber) return { text, count };
    }
    // Looking through all components takes its time: they are counted only where they are not listed.
    const atMost = isSubmitted ? undefined : most + 1;
    const components = await this.components.findInUnit(text, unitGuid, isQr, atMost);
    if (!isSubmitted && components.length > most) {
      return { text, count: await this.components.searchLikeCount(text, unitGuid, isQr) };
    }
    return { text, count: components.length, components: await components.withFirst() };
  }
}
