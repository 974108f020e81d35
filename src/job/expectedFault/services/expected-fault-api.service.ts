/*
 * Connects the shared API base to the server's ExpectedFaults controller; the search columns are a
 * fixed list that does not depend on the server.
 */
import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import type { ExpectedFaultEntity } from '../model/expected-fault.entity';

@Injectable({ providedIn: 'root' })
export class ExpectedFaultApiService extends ApiBaseService<ExpectedFaultEntity> {
  protected readonly apiControllerName = 'ExpectedFaults';
  protected readonly entityNameKey = 'Job.ExpectedFault';
  protected readonly searchColumnsForEntity = ['ExpectedFaultNo', 'Name'];
}
