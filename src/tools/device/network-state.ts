import { Injectable, signal } from '@angular/core';
import { type ConnectionStatus, Network } from '@capacitor/network';
import { Subject } from 'rxjs';
import { onPause, onResume } from './app-lifecycle';

/** No connection outlives a longer sleep, but not every system says so. */
const LONGEST_PAUSE = 60_000;

@Injectable({ providedIn: 'root' })
export class NetworkState {
  /** Emits when the device has slept too long: what was under way before gets no answer any more. */
  readonly connectionsLost = new Subject<void>();

  private readonly connected = signal(navigator.onLine);
  private pausedAt = NaN;

  constructor() {
    void this.follow();
  }

  /** A template that asks is drawn again when the answer changes. */
  isOnline(): boolean {
    return this.connected();
  }

  private async follow(): Promise<void> {
    // Workaround (@capacitor/network 8.0): Android's `connected` means internet. Without this, no ship synchronizes.
    const update = ({ connectionType }: ConnectionStatus) => {
      this.connected.set(connectionType !== 'none');
    };
    await Network.addListener('networkStatusChange', update);
    update(await Network.getStatus());
    await onPause(() => (this.pausedAt = Date.now()));
    await onResume(() => {
      // The clock may have been set back meanwhile.
      if (Math.abs(Date.now() - this.pausedAt) > LONGEST_PAUSE) this.connectionsLost.next();
    });
  }
}
