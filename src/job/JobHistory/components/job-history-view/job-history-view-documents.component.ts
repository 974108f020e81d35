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
      [jobhistoryView]="jobhistoryView"
      [header]="'Job.Documents' | translate"
      [rows]="jobHistoryDocuments"
      (back)="goBack()"
    >
      @if (jobHistoryDocuments.hasValue() && jobhistoryView.hasValue()) {
        <document-link-list
          [documents]="jobHistoryDocuments.value()"
          [job]="jobhistoryView.value()"
        />
      }
    </jobhistoryview-part>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistoryViewDocumentsComponent extends OneJobHistoryViewBase {
  protected readonly jobHistoryDocuments = this.readPart((history) =>
    this.histories.loadJobHistoryDocuments(history),
  );
}
