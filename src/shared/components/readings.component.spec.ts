import { TestBed } from '@angular/core/testing';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { AlertService } from '@/shared/services/alert.service';
import { createTestApp } from '@/testing/test-app';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { ReadingsComponent } from './readings.component';

it.each([
  { isOnItsWay: false, answer: undefined, isAsked: false, isDeleted: true },
  { isOnItsWay: true, answer: false, isAsked: true, isDeleted: false },
  { isOnItsWay: true, answer: true, isAsked: true, isDeleted: true },
])(
  'asks before a reading is deleted that the office may have: $isOnItsWay, $answer',
  async ({ isOnItsWay, answer, isAsked, isDeleted }) => {
    await createTestApp();
    const changes = TestBed.inject(ChangeLogService);
    const change = changes.createChangeLog('reading', '601-LO', 'Measurement', 'point');
    await changes.updateOrInsertEntity(change);
    changes.beginAttempt();
    if (isOnItsWay) await changes.markOnTheirWay([change]);
    const ask = vi
      .spyOn(TestBed.inject(AlertService), 'showConfirmationDialog')
      .mockResolvedValue(answer);

    const fixture = TestBed.createComponent(ReadingsComponent);
    const inputs = { heading: '', readings: [{ guid: 'reading', value: 4 }], canDelete: true };
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    const deleted = vi.fn();
    fixture.componentInstance.delete.subscribe(deleted);
    await fixture.whenStable();
    const page = fixture.nativeElement as HTMLElement;
    page.querySelector<HTMLElement>('ion-item-option')!.click();
    await vi.waitFor(() =>
      expect([ask, deleted].map(({ mock }) => mock.calls.length > 0)).toEqual([isAsked, isDeleted]),
    );
    await BaseDatabaseEntity.connection.destroy();
  },
);
