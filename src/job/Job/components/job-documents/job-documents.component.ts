/*
 * Turns four lists of the loaded job into titled groups and draws one link list for each group
 * that has something in it. The job is a signal of the base class, so the groups are worked out
 * again when it changes. The template asks for them only once data is available, and shows a line
 * of text if no group is left.
 */
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DocumentLinkListComponent } from '@/shared/document/components/document-link-list/document-link-list.component';
import { OfflineHintComponent } from '@/shared/document/components/offline-hint.component';
import { JobComponentBase } from '../job-component.base';
import { JobPartComponent } from '../job-part/job-part.component';

/** The documents of a job, by where they come from. */
@Component({
  selector: 'job-documents',
  imports: [DocumentLinkListComponent, JobPartComponent, OfflineHintComponent, TranslatePipe],
  template: `
    <job-part [title]="title()" [isMissing]="isMissing()" (back)="goBack()">
      @if (dataAvailable()) {
        <offline-hint />
        @for (group of groups(); track group.header) {
          <document-link-list
            [headerText]="group.header | translate"
            [documents]="group.documents"
            [job]="job()"
          />
        } @empty {
          <p class="empty-row">{{ 'General.NothingHere' | translate }}</p>
        }
      }
    </job-part>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobDocumentsComponent extends JobComponentBase {
  /**
   * A job that is not there yet, or a list that it lacks, counts as empty. With two job documents
   * and one safety document, two groups remain, in the order written here. The template tracks
   * groups by header, so the headers must differ.
   */
  protected readonly groups = computed(() => {
    const job = this.job();
    return [
      { header: 'Job.JobDocuments', documents: job?.jobDocuments ?? [] },
      { header: 'Job.ComponentDocuments', documents: job?.componentDocuments ?? [] },
      { header: 'Job.SafetyDocuments', documents: job?.safetyProcedureDocuments ?? [] },
      { header: 'Job.OptionsDocuments', documents: job?.optionsDocuments ?? [] },
    ].filter(({ documents }) => documents.length > 0);
  });
}
