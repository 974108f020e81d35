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
import { AddButtonComponent } from '@/shared/components/add-button/add-button.component';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';

/** What is planned on a job, as its number and name. */
export interface JobPart {
  guid: string;
  no?: string | null;
  name?: string | null;
}

/** Some parts of a job. While a job is being made, more can be added, and any taken off again. */
@Component({
  selector: 'job-part-list',
  imports: [
    AddButtonComponent,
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
    @if (canEdit()) {
      <oxa-add-button [buttonText]="addText()" [showAddButton]="true" (addClick)="add.emit()" />
    }
    <ion-list>
      <ion-list-header>{{ header() }}</ion-list-header>
      @for (part of parts(); track part.guid) {
        <ion-item-sliding [disabled]="!canEdit()">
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
  readonly addText = input('');
  readonly canEdit = input(false);

  readonly add = output<void>();
  readonly delete = output<JobPart>();
}
