import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { DocumentLinkListComponent } from '@/shared/document/components/document-link-list/document-link-list.component';
import { OfflineHintComponent } from '@/shared/document/components/offline-hint.component';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { JobComponentBase } from '../job-component.base';
import { JobPartComponent } from '../job-part/job-part.component';

/** The procedures to follow on a job, each with its documents. */
@Component({
  selector: 'job-procedures',
  imports: [DocumentLinkListComponent, JobPartComponent, NoNamePipe, OfflineHintComponent],
  template: `
    <job-part [title]="title()" [isMissing]="isMissing()" (back)="goBack()">
      @if (dataAvailable()) {
        @if (hasDocuments()) {
          <offline-hint />
        }
        @for (procedure of job()?.jobProcedures; track procedure.guid) {
          <section>
            <h2 class="part-title">
              {{ procedure.procedureNo | noname: procedure.procedureName }}
            </h2>
            <p class="long-text">{{ procedure.procedureText }}</p>
            @if (procedure.documents?.length) {
              <document-link-list [documents]="procedure.documents!" [job]="job()" />
            }
          </section>
        }
      }
    </job-part>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobProceduresComponent extends JobComponentBase {
  protected readonly hasDocuments = computed(() =>
    this.job()?.jobProcedures?.some(({ documents }) => documents?.length),
  );
}
