import { Injectable, inject } from '@angular/core';
import { firstValueFrom, from, map, timeout } from 'rxjs';
import { LicenseApiService } from '@/shared/license/services/license-api.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';

/** The answer is small: a link on which it takes longer carries nothing else either. */
const PATIENCE = 10_000;

/**
 * Records at which the connection breaks. A firewall may break off whatever holds a certain word, a gateway what
 * takes long, and then it does so in every run. The app may have been closed between them.
 */
@Injectable({ providedIn: 'root' })
export class BrokenRecords {
  private readonly server = inject(LicenseApiService);
  private readonly storage = inject(LocalStorageService);

  /** A record got no answer. Whether it has happened before, both times while the server answered others. */
  async breaksAgain(guid: string): Promise<boolean> {
    if (!(await this.isServerThere())) return false;
    const broken = await this.storage.getBrokenRecords();
    if (broken.includes(guid)) return true;
    await this.storage.setBrokenRecords([...broken, guid]);
    return false;
  }

  async forget(guid: string): Promise<void> {
    const broken = await this.storage.getBrokenRecords();
    if (!broken.includes(guid)) return;
    await this.storage.setBrokenRecords(broken.filter((other) => other !== guid));
  }

  private isServerThere(): Promise<boolean> {
    const answer = from(this.server.getLicense()).pipe(
      timeout(PATIENCE),
      map(() => true),
    );
    return firstValueFrom(answer).catch(() => false);
  }
}
