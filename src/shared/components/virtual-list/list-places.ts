import { inject, Injectable } from '@angular/core';
import { ActivatedRoute, type ActivatedRouteSnapshot, Router } from '@angular/router';
import { type Pane, pathOfPane } from '@/tools/pane-address';

interface Place {
  index: number;
  /** Of the rows that stood there: among others the place means nothing. */
  count: number;
}

/**
 * Where the user left each list: on a phone it is made anew when he comes back from one of its records.
 * Whoever opens it by another way begins at its top.
 */
@Injectable({ providedIn: 'root' })
export class ListPlaces {
  private readonly places = new Map<string, Place>();
  private readonly router = inject(Router);

  /** The place in the list on the screen that is being made. */
  ofThisScreen() {
    const route = inject(ActivatedRoute, { optional: true })?.snapshot;
    const path = route?.url.join('/') ?? '';
    if (route && !this.isBackAt(path, route)) this.places.delete(path);
    return {
      get: () => this.places.get(path),
      set: (place: Place) => this.places.set(path, place),
    };
  }

  /** The path of a record begins with that of its list. A list can be complete only after it has opened. */
  private isBackAt(path: string, { outlet }: ActivatedRouteSnapshot): boolean {
    const opening = this.router.currentNavigation() ?? this.router.lastSuccessfulNavigation();
    const former = opening?.previousNavigation?.finalUrl;
    return !!former && !!pathOfPane(former, outlet as Pane)?.startsWith(path);
  }
}
