import { Injectable, Injector, inject } from '@angular/core';
import type { LicenseEntity } from '@/shared/license/model/license.entity';
import { General51523SynchronizationService } from './general-51523-synchronization.service';
import { General51527SynchronizationService } from './general-51527-synchronization.service';
import { GeneralSynchronizationService } from './general-synchronization.service';
import { newestVariant, type Variant } from './newest-variant';

const variants: Variant<GeneralSynchronizationService>[] = [
  ['5.15.27', General51527SynchronizationService],
  ['5.15.23', General51523SynchronizationService],
];

@Injectable({ providedIn: 'root' })
export class GeneralSynchronizationFactoryService {
  private readonly injector = inject(Injector);

  getInstance(license: LicenseEntity | undefined): GeneralSynchronizationService {
    return this.injector.get(newestVariant(license, variants, GeneralSynchronizationService));
  }
}
