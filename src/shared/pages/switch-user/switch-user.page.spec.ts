import { TestBed } from '@angular/core/testing';
import { MenuController, ModalController } from '@ionic/angular';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UnitService } from '@/shared/unit/services/unit.service';
import { UserEntity } from '@/shared/user/model/user.entity';
import { UserService } from '@/shared/user/services/user.service';
import { createTestApp } from '@/testing/test-app';
import { NavigationService } from '@/tools/navigation.service';
import { SynchronizationPage } from '../synchronization/synchronization.page';
import { SwitchUserPage } from './switch-user.page';

class OpenPage extends SwitchUserPage {
  override syncAllData = super.syncAllData.bind(this);
}

describe('another user on the same device', () => {
  const unit = (guid: string, MarkedForSynchronization: boolean) =>
    Object.assign(new UnitEntity(), { guid, unitNo: guid, MarkedForSynchronization });

  it.each([
    { reason: 'the unit from before', units: 'ship,plant', lands: 'ship', asked: false },
    { reason: 'his only unit', units: 'plant', lands: 'plant', asked: false },
    { reason: 'a unit that he has not chosen', units: 'plant,yard', lands: 'plant', asked: true },
  ])('is asked for his unit when he lands on $reason: $asked', async ({ units, lands, asked }) => {
    const screens = { dismiss: vi.fn(), close: vi.fn(), GoHome: vi.fn() };
    await createTestApp(
      [ModalController, MenuController, NavigationService].map((provide) => ({
        provide,
        useValue: screens,
      })),
    );
    const unitService = TestBed.inject(UnitService);
    await unitService.updateOrInsertEntities([unit('ship', true), unit('plant', false)]);
    vi.spyOn(SynchronizationPage, 'show').mockImplementation(async () => {
      const user = { guid: 'new', userNo: 'E-02', unitGuidList: units };
      await TestBed.inject(UserService).LogUserIn(Object.assign(new UserEntity(), user));
      const all = ['ship', 'plant'].map((guid) => unit(guid, guid === lands));
      await unitService.updateOrInsertEntities(all);
      return true;
    });
    await TestBed.createComponent(OpenPage).componentInstance.syncAllData();
    expect(await TestBed.inject(LocalStorageService).getOpenBefore()).toBe(!asked);
  });
});
