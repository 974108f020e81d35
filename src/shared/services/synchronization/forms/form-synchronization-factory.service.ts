import { Injectable, inject } from '@angular/core';
import type { AreaSynchronizationFactory } from '../synchronization-base';
import { FormSynchronizationService } from './form-synchronization.service';

/** Forms travel the same way whatever the version of the server. */
@Injectable({ providedIn: 'root' })
export class FormSynchronizationFactoryService implements AreaSynchronizationFactory {
  private readonly forms = inject(FormSynchronizationService);

  getInstance(): FormSynchronizationService {
    return this.forms;
  }
}
