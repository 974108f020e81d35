import { TestBed } from '@angular/core/testing';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { storeConnection } from '@/testing/test-server';
import { NavigationService } from '@/tools/navigation.service';
import { DumpPage } from './dump.page';

describe('DumpPage', () => {
  beforeEach(() => createTestApp());
  afterEach(() => BaseDatabaseEntity.connection.destroy());

  const show = async () => {
    const fixture = TestBed.createComponent(DumpPage);
    await vi.waitFor(async () => {
      await fixture.whenStable();
      expect(fixture.nativeElement.textContent).toContain('registerHoursOverDays:');
    });
    return fixture.nativeElement as HTMLElement;
  };

  it('tells the connection, but never the password', async () => {
    expect((await show()).textContent).toContain('serverAddress: ');
    await storeConnection({ serverAddress: 'server', login: 'karlsen', password: 'nordlys' });
    const page = await show();
    expect(page.textContent).toContain('serverAddress: server');
    expect(page.textContent).toContain(`password: ${'*'.repeat(8)}`);
    expect(page.textContent).not.toContain('nordlys');
  });

  it('leads to the settings when nothing was open before', async () => {
    const opened = vi.spyOn(TestBed.inject(NavigationService), 'NavigateSideMenu');
    opened.mockResolvedValue();
    (await show()).querySelector('ion-button')!.click();
    expect(opened).toHaveBeenCalledWith('Settings');
  });
});
