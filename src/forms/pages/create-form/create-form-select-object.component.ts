/*
 * Shows one list of choices under a heading and hands the tapped object to its parent. It keeps no
 * selection of its own, so one component can serve units, groups and templates alike, as long as
 * they have a guid, a name and can be searched.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonItem, IonLabel, IonList, IonListHeader } from '@ionic/angular';
import { type Filterable, SearchFilterPipe } from '@/shared/pipes/search-filter.pipe';

/** What one step of the way to a new form offers. */
@Component({
  selector: 'create-form-select-object-component',
  imports: [IonItem, IonLabel, IonList, IonListHeader, SearchFilterPipe],
  template: `
    <ion-list>
      <ion-list-header>{{ heading() }}</ion-list-header>
      @for (object of objects() | searchFilter: filter(); track object.guid) {
        <ion-item
          class="action"
          button
          [detail]="showArrow()"
          (click)="objectSelected.emit(object)"
        >
          <ion-label class="ion-text-wrap">{{ object.noName }}</ion-label>
        </ion-item>
      }
    </ion-list>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CreateFormSelectObjectComponent<
  T extends { guid: string; noName: string } & Filterable<{ search?: string }>,
> {
  readonly heading = input.required<string>();
  /**
   * The rows are tracked by `guid`, so it should be unique within one list.
   */
  readonly objects = input.required<readonly T[]>();
  /** Without one, all are offered. */
  readonly filter = input<{ search?: string }>();
  readonly showArrow = input(true);

  /**
   * Emits at each tap; guarding against a double tap is up to the parent.
   */
  readonly objectSelected = output<T>();
}
