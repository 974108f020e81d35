import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DocumentLinkListComponent } from '@/shared/document/components/document-link-list/document-link-list.component';
import { JobHistoryViewPartComponent } from './job-history-view-part.component';
import { OneJobHistoryViewBase } from './job-history-view.base';

/** The documents and pictures of a finished job. */
@Component({
  selector: 'jobhistoryview-documents',
  imports: [DocumentLinkListComponent, JobHistoryViewPartComponent, TranslatePipe],
  template: `
    <jobhistoryview-part
      [title]="title()"
      [jobHistory]="jobHistory"
      [header]="'Job.Documents' | translate"
      [rows]="documents"
      (back)="goBack()"
    >
      @if (documents.hasValue() && jobHistory.hasValue()) {
        <document-link-list [documents]="documents.value()" [jobNo]="jobHistory.value().jobNo" />
      }
    </jobhistoryview-part>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistoryViewDocumentsComponent extends OneJobHistoryViewBase {
  protected readonly documents = this.readPart((history) => this.histories.getDocuments(history));
}
