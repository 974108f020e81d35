import { inject, Injectable } from '@angular/core';
import { ActivatedRoute } from '@angular/router';

interface Place {
  index: number;
  /** Of the rows that stood there: among others the place means nothing. */
  count: number;
}

/** Where the user left each list: on a phone it is made anew when he comes back to it. */
@Injectable({ providedIn: 'root' })
export class ListPlaces {
  private readonly places = new Map<string, Place>();

  /** The place in the list on the screen that is being made. */
  ofThisScreen() {
    const path = inject(ActivatedRoute, { optional: true })?.snapshot?.url.join('/') ?? '';
    return {
      get: () => this.places.get(path),
      set: (place: Place) => this.places.set(path, place),
    };
  }
}
