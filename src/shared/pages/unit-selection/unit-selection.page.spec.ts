/*
 * Checks that the notice about saved changes waits for the storing to succeed. One page saves
 * twice, first with a failing store and then with a working one.
 */
import { TestBed } from '@angular/core/testing';
import { ToastService } from '@/shared/services/toast.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import { createTestApp } from '@/testing/test-app';
import { UnitSelectionPage } from './unit-selection.page';

describe('the unit selection', () => {
  it('says that it is saved only when it is', async () => {
    await createTestApp();
    const notice = vi.spyOn(TestBed.inject(ToastService), 'savedChanges').mockReturnValue();
    const store = vi.spyOn(TestBed.inject(UnitService), 'newUpdateUnitsForSynchronization');
    const page = TestBed.createComponent(UnitSelectionPage).componentInstance;
    // Holds for one call only; the second save goes through to the real method.
    store.mockRejectedValueOnce(new Error('disk full'));
    await expect(page.saveSelectedUnits()).rejects.toThrow('disk full');
    expect(notice).not.toHaveBeenCalled();
    await page.saveSelectedUnits();
    expect(notice).toHaveBeenCalledWith('Unit Selection');
  });
});
