import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { IonBadge, IonItem, IonLabel, IonList } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { JobHistoriesItemComponent } from '@/job/JobHistory/components/job-histories-item/job-histories-item.component';
import type { JobEntity } from '../../model/job.entity';

interface Part {
  caption: string;
  screen: string;
  count: number;
}

/** The way to everything that belongs to a job, with how much there is of it. */
@Component({
  selector: 'job-parts',
  imports: [IonBadge, IonItem, IonLabel, IonList, JobHistoriesItemComponent, TranslatePipe],
  template: `
    <ion-list>
      @for (part of parts(); track part.screen) {
        <ion-item
          button
          [detail]="true"
          [disabled]="part.count === 0"
          (click)="selected.emit(part.screen)"
        >
          <ion-label>{{ part.caption | translate }}</ion-label>
          <ion-badge slot="end">{{ part.count }}</ion-badge>
        </ion-item>
      }
      <job-histories-item
        [owner]="{ jobNo: job().jobNo, unitGuid: job().unitGuid }"
        (selected)="selected.emit('JobJobHistoryView')"
      />
    </ion-list>
  `,
  styles: `
    ion-list {
      border-top: 0.75rem solid var(--ground);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobPartsComponent {
  readonly job = input.required<JobEntity>();
  readonly multipleJobGroups = input(false);
  readonly showItems = input(false);

  /** The name of the screen that shows the chosen part. */
  readonly selected = output<string>();

  protected readonly parts = computed(() =>
    listParts(this.job(), this.multipleJobGroups(), this.showItems()),
  );
}

function listParts(job: JobEntity, multipleJobGroups: boolean, showItems: boolean): Part[] {
  const part = (caption: string, screen: string, list: readonly unknown[] | undefined): Part => ({
    caption,
    screen,
    count: list?.length ?? 0,
  });
  const expectedItems = job.items?.filter(({ expectedItem }) => expectedItem);
  return [
    ...(job.isMainJob ? [part('Job.RelatedJobs', 'RelatedJobs', job.relatedJobs)] : []),
    part('Job.Resources', 'Resources', job.resources),
    part('Job.Procedures', 'Procedures', job.jobProcedures),
    ...(multipleJobGroups ? [part('JobGroup.JobGroups', 'JobGroups', job.jobGroups)] : []),
    part('Job.ExpectedFaults', 'ExpectedFaults', job.expectedFaults),
    part('Document.Documents', 'Documents', job.documents),
    part('Job.MSDocuments', 'MSDocuments', job.managementSystemDocuments),
    part('Job.Forms', 'JobFormTemplates', job.jobFormTemplates),
    ...(showItems ? [part('Item.Items', 'Items', expectedItems)] : []),
  ];
}
