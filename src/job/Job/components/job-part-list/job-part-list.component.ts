import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import {
  IonIcon,
  IonItem,
  IonItemOption,
  IonItemOptions,
  IonItemSliding,
  IonLabel,
  IonList,
  IonListHeader,
} from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';

/** What is planned on a job, as its number and name. */
export interface JobPart {
  guid: string;
  no?: string | null;
  name?: string | null;
}

/** Some parts of a job. While a job is being made they can be taken off it again. */
@Component({
  selector: 'job-part-list',
  imports: [
    IonIcon,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonList,
    IonListHeader,
    NoNamePipe,
    TranslatePipe,
  ],
  template: `
    <ion-list>
      <ion-list-header>{{ header() }}</ion-list-header>
      @for (part of parts(); track part.guid) {
        <ion-item-sliding [disabled]="!canDelete()">
          <ion-item>
            @if (icon(); as icon) {
              <ion-icon slot="start" [icon]="icon" aria-hidden="true" />
            }
            <ion-label class="ion-text-wrap">
              <h2>{{ part.no | noname: part.name }}</h2>
            </ion-label>
          </ion-item>
          <ion-item-options side="end">
            <ion-item-option color="danger" (click)="delete.emit(part)">
              {{ 'General.Delete' | translate }}
            </ion-item-option>
          </ion-item-options>
        </ion-item-sliding>
      }
    </ion-list>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobPartListComponent {
  readonly header = input.required<string>();
  readonly parts = input.required<readonly JobPart[]>();
  readonly icon = input<string>();
  readonly canDelete = input(false);

  readonly delete = output<JobPart>();
}
