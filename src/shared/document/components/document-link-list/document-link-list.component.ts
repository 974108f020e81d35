/*
 * Lists documents as rows and opens the one that is tapped. A tap goes to `gotoDoc`, which passes
 * a link straight to `openLink`, drops a document without a number, and hands the others to
 * `openDocument` with a unit and perhaps an address. That address comes from `findJobAddress`,
 * which needs a job number and a server that is new enough. Rows are disabled while the device is
 * offline.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonIcon, IonItem, IonLabel, IonList, IonListHeader } from '@ionic/angular';
import { attach } from 'ionicons/icons';
import type { JobDocumentLinkEntity } from '@/job/Job/model/job-document-link.entity';
import type { JobEntity } from '@/job/Job/model/job.entity';
import { JobService } from '@/job/Job/services/job.service';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import { PlatformService } from '@/shared/services/platform.service';
import { isNullOrEmpty } from '@/tools/values';
import type { DocumentLinkBaseEntity } from '../../model/document-link-base.entity';
import { DocumentService } from '../../services/document.service';
import { PictureComponent } from '../picture/picture.component';

/**
 * The template looks at `fileLocation` to choose between a picture and an icon with text; the base
 * entity does not declare it.
 */
type ListedDocument = DocumentLinkBaseEntity & Pick<JobDocumentLinkEntity, 'fileLocation'>;

/** Documents to open with a tap; pictures that lie on the device show themselves. */
@Component({
  selector: 'document-link-list',
  imports: [IonIcon, IonItem, IonLabel, IonList, IonListHeader, NoNamePipe, PictureComponent],
  template: `
    <ion-list>
      @if (headerText()) {
        <ion-list-header>{{ headerText() }}</ion-list-header>
      }
      @for (document of documents(); track document.guid) {
        <ion-item
          button
          [detail]="false"
          [disabled]="!platform.isOnline()"
          (click)="gotoDoc(document)"
        >
          @if (document.fileLocation) {
            <oxa-picture small [fileLocation]="document.fileLocation" />
          } @else {
            <ion-icon slot="start" [icon]="icons.attach" aria-hidden="true" />
            <ion-label class="ion-text-wrap link">
              {{ document.documentNo | noname: document.description }}
            </ion-label>
          }
        </ion-item>
      }
    </ion-list>
  `,
  styles: `
    .link {
      color: var(--link);
      font-size: 1rem;
    }

    oxa-picture {
      width: 33%;
      min-height: var(--touch-size);
      margin-block: 0.5rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DocumentLinkListComponent {
  readonly headerText = input<string>();
  readonly documents = input.required<readonly ListedDocument[]>();
  /** The job that the documents belong to. */
  readonly job = input<Pick<JobEntity, 'jobNo' | 'unitGuid'>>();

  protected readonly platform = inject(PlatformService);
  protected readonly icons = { attach };

  private readonly documentService = inject(DocumentService);
  private readonly jobs = inject(JobService);
  private readonly settings = inject(GlobalSettingsBase);

  protected async gotoDoc(document: DocumentLinkBaseEntity): Promise<void> {
    // Links leave before the number is checked, so one without a `documentNo` still opens.
    if (document.type === 'Link') return this.documentService.openLink(document);
    // A picture that still waits for its upload is not among the server's documents.
    if (isNullOrEmpty(document.documentNo)) return;
    // Another unit can have another job of the same number.
    const { unitGuid } = this.job() ?? document;
    const address = await this.findJobAddress(document);
    // The spread makes a copy, so the listed document keeps its own `unitGuid`. When there is a
    // job its unit counts, even if that is undefined; the document's own is used only without a
    // job.
    await this.documentService.openDocument({ ...document, unitGuid }, address);
  }

  /** Newer servers ask who may see the job before they give its documents away. */
  private async findJobAddress(document: DocumentLinkBaseEntity): Promise<string | undefined> {
    const jobNo = this.job()?.jobNo;
    return jobNo && (await this.settings.serverReaches('5.15.26.1'))
      ? this.jobs.getJobDocumentUrl(document, jobNo)
      : undefined;
  }
}
