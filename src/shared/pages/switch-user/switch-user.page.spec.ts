import type { WritableSignal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MenuController, ModalController } from '@ionic/angular';
import type { Sandbox } from '../../../../sandbox/server.ts';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import { synchronize } from '@/testing/test-phone';
import { startTestServer, stopTestServer } from '@/testing/test-server';
import { NavigationService } from '@/tools/navigation.service';
import { QuickGuideComponent } from '../quick-guide/quick-guide.component';
import { SynchronizationPage } from '../synchronization/synchronization.page';
import { SwitchUserPage } from './switch-user.page';

/** What the screen's fields and its button do. */
interface OpenPage {
  login: WritableSignal<string>;
  password: WritableSignal<string>;
  syncAllData(): Promise<void>;
}

describe('another user on the same device', () => {
  let sandbox: Sandbox;

  beforeEach(async () => {
    sandbox = await startTestServer();
    await TestBed.inject(LocalStorageService).initialize();
    PelmoraApiService.customHeader = { clientVersion: '5.15.38' };
  });

  afterEach(() => {
    PelmoraApiService.customHeader = undefined;
    return stopTestServer(sandbox);
  });

  const ship = 'M/T 07';
  const plant = 'P-12';

  it.each([
    { reason: 'the unit from before', units: [plant, ship], lands: ship },
    { reason: 'his only unit', units: [plant], lands: plant },
    { reason: 'the first, and is asked', units: [plant, 'Y-1'], fleet: false, lands: plant },
  ])('works on $reason', async ({ units, fleet = true, lands }) => {
    const [former, next] = sandbox.state.accounts;
    sandbox.state.settings.fleetManagement = fleet;
    const [unit] = sandbox.state.units.all();
    sandbox.state.units.putAll([{ ...unit, guid: 'yard', unitGuid: 'yard', unitNo: 'Y-1' }]);
    next.unitNos = units;
    vi.spyOn(TestBed.inject(ModalController), 'dismiss').mockResolvedValue(true);
    vi.spyOn(TestBed.inject(MenuController), 'close').mockResolvedValue(true);
    vi.spyOn(TestBed.inject(NavigationService), 'GoHome').mockResolvedValue(true);
    former.unitNos = [ship];
    await synchronize();

    // The run itself, without the dialog around it.
    vi.spyOn(SynchronizationPage, 'show').mockImplementation(async (_, type) => {
      await synchronize(type);
      return true;
    });
    const ask = vi.spyOn(QuickGuideComponent, 'chooseUnit').mockResolvedValue(true);
    const screen: unknown = TestBed.createComponent(SwitchUserPage).componentInstance;
    const page = screen as OpenPage;
    page.login.set(next.login);
    page.password.set(next.password);
    await page.syncAllData();

    expect(await TestBed.inject(UnitService).getSelectedUnit()).toHaveProperty('unitNo', lands);
    expect(ask).toHaveBeenCalledTimes(fleet ? 0 : 1);
    expect(await TestBed.inject(LocalStorageService).getOpenBefore()).toBe(fleet);
  });
});
