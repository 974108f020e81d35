import { Injectable, Injector, inject } from '@angular/core';
import type { LicenseEntity } from '@/shared/license/model/license.entity';
import { newestVariant, type Variant } from '../newest-variant';
import type { AreaSynchronizationFactory } from '../synchronization-base';
import { JobSynchronization51511Service } from './job-synchronization-51511.service';
import { JobSynchronization51518Service } from './job-synchronization-51518.service';
import { JobSynchronization51524Service } from './job-synchronization-51524.service';
import { JobSynchronization515242Service } from './job-synchronization-515242.service';
import { JobSynchronization51527Service } from './job-synchronization-51527.service';
import { JobSynchronizationService } from './job-synchronization.service';

const variants: Variant<JobSynchronizationService>[] = [
  ['5.15.27', JobSynchronization51527Service],
  ['5.15.24.2', JobSynchronization515242Service],
  ['5.15.24', JobSynchronization51524Service],
  ['5.15.18', JobSynchronization51518Service],
  ['5.15.11', JobSynchronization51511Service],
];

@Injectable({ providedIn: 'root' })
export class JobSynchronizationFactoryService implements AreaSynchronizationFactory {
  private readonly injector = inject(Injector);

  getInstance(license: LicenseEntity | undefined): JobSynchronizationService {
    return this.injector.get(newestVariant(license, variants, JobSynchronizationService));
  }
}
