/*
 * Binds the shared pick list storage to the expectedFault table, with number and name as the
 * columns in which a text is searched.
 */
import { Injectable } from '@angular/core';
import { PickListDatabaseService } from '@/shared/services/pick-list-database.service';
import { ExpectedFaultEntity } from '../model/expected-fault.entity';

@Injectable({ providedIn: 'root' })
export class ExpectedFaultDatabaseService extends PickListDatabaseService<ExpectedFaultEntity> {
  readonly dbTableName = 'expectedFault';
  readonly newAble = ExpectedFaultEntity;
  protected readonly searchedColumns = ['expectedFaultNo', 'name'];
}
