import { Injectable, inject } from '@angular/core';
import { Platform } from '@ionic/angular';
import { NetworkState } from '@/tools/device/network-state';

/** What kind of device this is: phones show one pane, everything else two. */
@Injectable({ providedIn: 'root' })
export class PlatformService {
  private readonly platform = inject(Platform);
  private readonly network = inject(NetworkState);

  async ready(): Promise<void> {
    await this.platform.ready();
  }

  isDesktop(): boolean {
    return this.is('desktop') || navigator.platform === 'Win32';
  }

  isTablet(): boolean {
    return this.is('ipad') || this.is('tablet');
  }

  isPhone(): boolean {
    return !this.isTablet() && this.is('mobile');
  }

  isAndroid(): boolean {
    return this.is('android');
  }

  isIOS(): boolean {
    return this.is('ios');
  }

  isOnline(): boolean {
    return this.network.isOnline();
  }

  private is(name: string): boolean {
    return this.platform.platforms().includes(name);
  }
}
