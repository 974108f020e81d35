import { inject, Injectable, signal, untracked } from '@angular/core';
import type { OverviewFilterType } from '@/shared/model/types';
import { EventsService } from '@/shared/services/events.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { EventTopic } from '@/tools/event-topics';

/** Keeps which group of forms the forms area shows, also over a restart. */
@Injectable({ providedIn: 'root' })
export class FilterService {
  private readonly events = inject(EventsService);
  private readonly storage = inject(LocalStorageService);
  private readonly currentFilter = signal<OverviewFilterType | null>(null);

  getCurrentFilter(): OverviewFilterType | null {
    return this.currentFilter();
  }

  setCurrentFilter(filter: OverviewFilterType | null): void {
    if (filter === untracked(this.currentFilter)) return;
    this.currentFilter.set(filter);
    this.events.publish(EventTopic.FilterChanged);
    void this.storage.setLastFilter(filter);
  }
}
