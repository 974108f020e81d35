import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import { SideMenuPage } from '@/shared/model/types';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { SideMenuPageService } from '@/shared/services/side-menu-page.service';
import { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UnitService } from '@/shared/unit/services/unit.service';
import { UserEntity } from '@/shared/user/model/user.entity';
import { AuthenticationService } from '@/shared/user/services/authentication.service';
import { UserService } from '@/shared/user/services/user.service';
import { createTestApp } from '@/testing/test-app';
import { storeConnection } from '@/testing/test-server';
import { DatabaseInitializerService } from '@/tools/database/database-initializer.service';
import { chooseLanguage, localeServiceFactory } from '@/tools/locale';
import { NavigationService } from '@/tools/navigation.service';
import { StartUpService } from './start-up.service';

describe('the start of the app', () => {
  const handleError = vi.fn();
  let storage: LocalStorageService;

  beforeEach(async () => {
    localStorage.clear();
    handleError.mockClear();
    await createTestApp({ provide: ErrorHandler, useValue: { handleError } });
    storage = TestBed.inject(LocalStorageService);
    // The test's own database is open.
    vi.spyOn(TestBed.inject(DatabaseInitializerService), 'initializeORM').mockResolvedValue();
  });

  afterEach(() => {
    PelmoraApiService.customHeader = undefined;
  });

  it('is at the last place before the user can go elsewhere, also when one setting is damaged', async () => {
    const startUp = TestBed.inject(StartUpService);
    const navigate = vi.spyOn(TestBed.inject(NavigationService), 'NavigateSideMenu');
    await storage.setSideMenuPage(SideMenuPage.Stock);
    await storage.setLastLocationPath('Stock');
    localStorage.setItem('lastFilter', '{"cut off');
    navigate.mockImplementation(async () => expect(startUp.appIsReady()).toBe(false));

    await startUp.initializeApp();

    expect(startUp.appIsReady()).toBe(true);
    expect(navigate).toHaveBeenCalledWith('Stock');
    const area = TestBed.inject(SideMenuPageService).getCurrentSideMenuPage();
    expect(area).toBe(SideMenuPage.Stock);
    expect(handleError).toHaveBeenCalledOnce();
  });

  it('knows each language once, English first', () => {
    TestBed.inject(StartUpService).setupLanuage();
    expect(TestBed.inject(TranslateService).getLangs()).toEqual(['en', 'da', 'fr', 'el', 'es']);
  });

  it('asks for everything anew once after an upgrade, and tells the server who asks', async () => {
    await storage.resetFullSync('unit');
    LocalStorageService.setFullSyncAfterUpgrade = true;
    await TestBed.inject(StartUpService).initializeApp();
    expect(await storage.getFullSyncNextTime()).toBe(true);
    expect(LocalStorageService.setFullSyncAfterUpgrade).toBe(false);
    expect(PelmoraApiService.customHeader).toMatchObject({
      clientVersion: '5.15.27',
      clientID: await storage.getDeviceId(),
    });
  });

  it.each([
    { found: 'a connection', serverAddress: 'ship', isNew: false },
    { found: 'none, as after a backup', serverAddress: '', isNew: true },
  ])('takes a device with $found for a new one: $isNew', async ({ serverAddress, isNew }) => {
    await storeConnection({ serverAddress });
    await storage.initialize();
    await storage.setOpenBefore(true);
    await storage.resetFullSync('unit');
    const former = await storage.getDeviceId();
    await TestBed.inject(StartUpService).initializeApp();
    expect(await storage.getOpenBefore()).toBe(!isNew);
    expect(await storage.getFullSyncNextTime()).toBe(isNew);
    expect((await storage.getDeviceId()) === former).toBe(!isNew);
  });

  it.each([
    { settings: 'are lost', stored: undefined, isThrough: true },
    { settings: 'say that it is due', stored: false, isThrough: false },
  ])('spares a logged-in user the guide where the settings $settings: $isThrough', async (one) => {
    await storeConnection({ serverAddress: 'ship' });
    await TestBed.inject(UserService).LogUserIn(Object.assign(new UserEntity(), { guid: 'me' }));
    if (one.stored !== undefined) await storage.setOpenBefore(one.stored);
    await TestBed.inject(StartUpService).initializeApp();
    expect(await storage.getOpenBefore()).toBe(one.isThrough);
  });

  it('reports no fault when the server is out of reach', async () => {
    await storeConnection({ serverAddress: 'localhost:1', login: 'me', password: 'secret' });
    const unit = Object.assign(new UnitEntity(), { guid: 'ship', unitNo: '10' });
    await TestBed.inject(UnitService).updateOrInsertEntity(unit);
    const user = Object.assign(new UserEntity(), { guid: 'me', unitGuidList: 'ship' });
    await TestBed.inject(UserService).LogUserIn(user);
    const logIn = vi.spyOn(TestBed.inject(AuthenticationService), 'authenticate');
    await TestBed.inject(StartUpService).initializeApp();
    expect(logIn).toHaveBeenCalledWith('me', 'secret', '10');
    expect(handleError).not.toHaveBeenCalled();
  });
});

describe('the language', () => {
  it.each([
    ['da-DK', 'da', 'da-DK'],
    ['fr-CA', 'fr', 'en-GB'],
    ['es-MX', 'es', 'en-GB'],
    ['el', 'el', 'en-GB'],
    ['en-US', 'en', 'en-GB'],
  ])('of a device in %s is %s, with dates and numbers as in %s', (device, language, locale) => {
    expect([chooseLanguage(device), localeServiceFactory(device)]).toEqual([language, locale]);
  });
});
