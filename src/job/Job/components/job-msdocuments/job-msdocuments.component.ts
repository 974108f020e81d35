import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonIcon, IonItem, IonItemDivider, IonLabel, IonList, IonListHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { attach } from 'ionicons/icons';
import { OfflineHintComponent } from '@/shared/document/components/offline-hint.component';
import { DocumentService } from '@/shared/document/services/document.service';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { PlatformService } from '@/shared/services/platform.service';
import { groupBy } from '@/tools/values';
import type { JobMSDocumentEntity } from '../../model/job-ms-document.entity';
import { JobComponentBase } from '../job-component.base';
import { JobPartComponent } from '../job-part/job-part.component';

/** What the management systems say about a job. A document that was opened before needs no network. */
@Component({
  selector: 'job-msdocuments',
  imports: [
    IonIcon,
    IonItem,
    IonItemDivider,
    IonLabel,
    IonList,
    IonListHeader,
    JobPartComponent,
    NoNamePipe,
    OfflineHintComponent,
    TranslatePipe,
  ],
  template: `
    <job-part [title]="title()" [isMissing]="isMissing()" (back)="goBack()">
      @if (dataAvailable()) {
        @if (needsNetwork()) {
          <offline-hint />
        }
        <ion-list>
          <ion-list-header>{{ 'Job.MSDocuments' | translate }}</ion-list-header>
          @for (group of groups(); track group[0].guid) {
            <ion-item-divider>
              {{ group[0].managementSystemNo | noname: group[0].managementSystemTitle }}
            </ion-item-divider>
            @for (document of group; track document.guid) {
              <ion-item
                button
                [detail]="false"
                [disabled]="!document.jobMSDocumentCache && !platform.isOnline()"
                (click)="gotoDoc(document)"
              >
                <ion-icon slot="start" [icon]="icons.attach" aria-hidden="true" />
                <ion-label class="ion-text-wrap link">
                  {{
                    document.managementSystemDocumentNo
                      | noname: document.managementSystemDocumentSubject
                  }}
                </ion-label>
              </ion-item>
            }
          }
        </ion-list>
      }
    </job-part>
  `,
  styles: `
    .link {
      color: var(--link);
      font-size: 1rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobMSDocumentsComponent extends JobComponentBase {
  protected readonly platform = inject(PlatformService);
  private readonly documentService = inject(DocumentService);

  protected readonly icons = { attach };
  private readonly documents = computed(() => this.job()?.managementSystemDocuments ?? []);
  /** One for each management system, in the order of their numbers. */
  protected readonly groups = computed(() => [
    ...groupBy(this.documents(), 'managementSystemNo').values(),
  ]);
  protected readonly needsNetwork = computed(() =>
    this.documents().some(({ jobMSDocumentCache }) => !jobMSDocumentCache),
  );

  protected async gotoDoc(document: JobMSDocumentEntity): Promise<void> {
    await this.documentService.openMSDocument(document, this.job()?.unitGuid);
    // From now on it opens without a network, or its copy has turned out to be gone.
    await this.reload();
  }
}
