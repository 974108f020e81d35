/*
 * Pairs the faults stored on the device with those on the server; the class adds nothing but these
 * two services, and its behaviour comes from the shared business base.
 */
import { Injectable, inject } from '@angular/core';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import type { ExpectedFaultEntity } from '../model/expected-fault.entity';
import { ExpectedFaultApiService } from './expected-fault-api.service';
import { ExpectedFaultDatabaseService } from './expected-fault-database.service';

@Injectable({ providedIn: 'root' })
export class ExpectedFaultService extends BusinessBaseService<ExpectedFaultEntity> {
  protected readonly databaseService = inject(ExpectedFaultDatabaseService);
  protected readonly apiService = inject(ExpectedFaultApiService);
}
