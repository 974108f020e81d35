import { Injectable } from '@angular/core';
import { Network } from '@capacitor/network';

@Injectable({ providedIn: 'root' })
export class NetworkState {
  private connected = navigator.onLine;

  constructor() {
    void this.follow();
  }

  isOnline(): boolean {
    return this.connected;
  }

  private async follow(): Promise<void> {
    await Network.addListener('networkStatusChange', (status) => {
      this.connected = status.connected;
    });
    this.connected = (await Network.getStatus()).connected;
  }
}
