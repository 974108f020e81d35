import { Location } from '@angular/common';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router, RouterOutlet } from '@angular/router';
import { NavController, provideIonicAngular } from '@ionic/angular';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { detailRoutes, listRoutes, type Screen } from '@/app/pane-routes';
import { SideMenuPage } from '@/shared/model/types';
import { PlatformService } from '@/shared/services/platform.service';
import { SideMenuPageService } from '@/shared/services/side-menu-page.service';
import { NavigationService } from './navigation.service';

@Component({ template: '' })
class AnyPage {}

const leaving = { allowed: true, asked: 0 };

@Component({ template: '' })
class GuardedPage {
  canDeactivate() {
    leaving.asked++;
    return Promise.resolve(leaving.allowed);
  }
}

@Component({
  imports: [RouterOutlet],
  template: '<router-outlet name="sidemenu" /><router-outlet name="main" />',
})
class TwoPanes {}

const anyPage = () => Promise.resolve(AnyPage);
const screens: Screen[] = [
  ...['root', 'JobLists', 'Counters', 'JobList/:list', 'JobList/:list/Job/:job'].map((path) => ({
    path,
    load: anyPage,
  })),
  { path: 'form/:name', load: () => Promise.resolve(GuardedPage), guarded: 'always' },
  { path: 'form/:name/part', load: () => Promise.resolve(GuardedPage), guarded: 'in detail pane' },
];

function start(device: 'phone' | 'tablet') {
  TestBed.configureTestingModule({
    providers: [
      provideRouter([...detailRoutes(screens), ...listRoutes(screens)]),
      provideIonicAngular(),
      { provide: PlatformService, useValue: { isPhone: () => device === 'phone' } },
    ],
  });
  TestBed.createComponent(TwoPanes).detectChanges();
  return {
    navigation: TestBed.inject(NavigationService),
    router: TestBed.inject(Router),
    sideMenu: TestBed.inject(SideMenuPageService),
  };
}

describe('navigation', () => {
  beforeEach(() => Object.assign(leaving, { allowed: true, asked: 0 }));

  it('keeps the list beside a detail on a tablet, and closes the detail with its list', async () => {
    const { navigation, router } = start('tablet');
    await navigation.NavigateSideMenu('JobList/1');
    expect(router.url).toBe('/(main:root//sidemenu:JobList/1)');
    await navigation.NavigateMain('JobList/1/Job/2');
    expect(router.url).toBe('/(main:JobList/1/Job/2//sidemenu:JobList/1)');
    await navigation.NavigateForwardMain('Counters');
    expect(router.url).toBe('/(main:Counters//sidemenu:JobList/1)');
    await navigation.NavigateSideMenu('JobLists');
    expect(router.url).toBe('/(main:root//sidemenu:JobLists)');
  });

  it('puts every screen into the one pane of a phone', async () => {
    const { navigation, router } = start('phone');
    for (const open of ['NavigateSideMenu', 'NavigateMain', 'NavigateForwardMain'] as const) {
      await navigation[open]('JobList/1');
      expect(router.url).toBe('/(main:root//sidemenu:JobList/1)');
      await navigation.NavigateSideMenu('Counters');
    }
  });

  it('opens a detail beside the list that is still opening', async () => {
    const { navigation, router } = start('tablet');
    const list = navigation.NavigateSideMenu('JobList/1');
    await Promise.all([list, navigation.NavigateMain('JobList/1/Job/2')]);
    expect(router.url).toBe('/(main:JobList/1/Job/2//sidemenu:JobList/1)');
  });

  it('goes one step back from a page, however often it is tapped', () => {
    const { navigation } = start('phone');
    const back = vi.spyOn(TestBed.inject(NavController), 'back').mockImplementation(() => {});
    const page = {};
    navigation.GoBack(page);
    navigation.GoBack(page);
    expect(back).toHaveBeenCalledOnce();
    navigation.GoBack({});
    expect(back).toHaveBeenCalledTimes(2);
  });

  it.each(['Counters', 'JobLists'])(
    'leads nobody back to what another user has opened, who left at %s',
    async (lastPage) => {
      const { navigation, router } = start('tablet');
      const location = TestBed.inject(Location);
      const home = '/(main:root//sidemenu:JobLists)';
      router.initialNavigation();
      await navigation.NavigateMain('JobList/1/Job/2');
      await navigation.NavigateSideMenu(lastPage);
      navigation.beginAnew();
      await navigation.GoHome();
      await navigation.NavigateSideMenu('JobList/3');
      const open = vi.spyOn(TestBed.inject(NavController), 'navigateRoot');
      location.back();
      await vi.waitFor(() => expect(router.url).toBe(home));
      expect(open).not.toHaveBeenCalled();
      location.back();
      await vi.waitFor(() => expect(open).toHaveBeenCalledOnce());
      await open.mock.results[0].value;
      expect([router.url, location.path()]).toEqual([home, home]);
    },
  );

  it('hands over a name that holds brackets and slashes', async () => {
    const { navigation, router } = start('tablet');
    await navigation.NavigateSideMenu(`form/${encodeURIComponent('a%2Fb%28c%29')}`);
    await navigation.NavigateMain('JobList/1');
    expect(router.parseUrl(router.url).root.children['sidemenu'].segments[1].path).toBe(
      'a%2Fb%28c%29',
    );
  });

  it('goes home to the area that the user works in', async () => {
    const { navigation, router, sideMenu } = start('tablet');
    await navigation.NavigateMain('JobList/1/Job/2');
    await navigation.GoHome();
    expect(router.url).toBe('/(main:root//sidemenu:JobLists)');
    sideMenu.setCurrentSideMenuPage(SideMenuPage.Counters);
    await navigation.GoHome();
    expect(router.url).toBe('/(main:root//sidemenu:Counters)');
  });

  it('leaves both panes as they are when the detail refuses to be left', async () => {
    const { navigation, router } = start('tablet');
    await navigation.NavigateSideMenu('JobLists');
    await navigation.NavigateMain('form/1');
    const before = router.url;
    leaving.allowed = false;
    await navigation.NavigateSideMenu('Counters');
    expect([router.url, leaving.asked]).toEqual([before, 1]);
    expect([await navigation.GoHome(), await navigation.closeDetail()]).toEqual([false, false]);
    leaving.allowed = true;
    await navigation.NavigateSideMenu('Counters');
    expect(router.url).toBe('/(main:root//sidemenu:Counters)');
    expect([await navigation.GoHome(), await navigation.closeDetail()]).toEqual([true, true]);
  });

  it('asks a part of a guarded screen only in the detail pane', async () => {
    for (const [device, asked] of [['phone', 0] as const, ['tablet', 1] as const]) {
      TestBed.resetTestingModule();
      leaving.asked = 0;
      const { navigation } = start(device);
      await navigation.NavigateMain('form/1/part');
      await navigation.NavigateSideMenu('Counters');
      expect(leaving.asked, device).toBe(asked);
    }
  });
});
