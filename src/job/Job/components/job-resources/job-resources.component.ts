import { ChangeDetectionStrategy, Component } from '@angular/core';
import { person } from 'ionicons/icons';
import type { JobEntity } from '../../model/job.entity';
import { JobPartListBase, partListImports } from '../job-part-list/job-part-list.base';

/** Who is planned to do the job. */
@Component({
  selector: 'job-resources',
  imports: partListImports,
  templateUrl: '../job-part-list/job-part-list.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobResourcesComponent extends JobPartListBase {
  protected readonly heading = 'Job.Resources';
  protected readonly addText = 'Job.AddResource';
  protected readonly picker = 'Resources/search';
  protected override readonly icon = person;

  protected list({ resources }: JobEntity) {
    return (resources ?? []).map(({ guid, resourceNo: no, resourceName: name }) => ({
      guid,
      no,
      name,
    }));
  }

  protected remove(guid: string, job: JobEntity) {
    job.resources = job.resources?.filter((resource) => resource.guid !== guid);
  }
}
