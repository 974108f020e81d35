import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { ResourceEntity } from '@/job/resource/model/resource.entity';
import { ResourceService } from '@/job/resource/services/resource.service';
import type { JobEntity } from '../../model/job.entity';
import { addResource, removeResource } from '../../services/job-draft';
import { JobPickerBase, pickerImports, type NumberAndName } from './job-picker.base';

/** Who and what is to do a new job. */
@Component({
  selector: 'job-resource-search',
  imports: pickerImports,
  templateUrl: './job-picker.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobResourceSearchComponent extends JobPickerBase<ResourceEntity> {
  protected readonly heading = 'Resource.SelectResources';
  protected readonly records = 'Resource.Resources';
  protected readonly service = inject(ResourceService);

  protected describe({ resourceNo, description }: ResourceEntity): NumberAndName {
    return [resourceNo, description];
  }

  protected isPicked({ guid }: ResourceEntity, { resources }: JobEntity) {
    return !!resources?.some(({ resourceGuid }) => resourceGuid === guid);
  }

  protected pick(resource: ResourceEntity, job: JobEntity) {
    addResource(job, resource);
  }

  protected unpick({ guid }: ResourceEntity, job: JobEntity) {
    removeResource(job, guid);
  }
}
