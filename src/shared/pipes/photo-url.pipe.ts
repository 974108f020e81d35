import { inject, type OnDestroy, Pipe, type PipeTransform, signal } from '@angular/core';
import { releaseDisplayAddress } from '@/tools/device/files';
import { FileService } from '../document/services/file.service';

/**
 * The address from which an `<img>` loads the picture of a stored path: nothing until it is known, an
 * empty text where there is no picture.
 */
@Pipe({ name: 'photoUrl', pure: false })
export class PhotoUrlPipe implements OnDestroy, PipeTransform {
  private readonly files = inject(FileService);
  private readonly address = signal<string | undefined>(undefined);
  private path?: string | null;
  private opened?: Promise<string>;

  /** For galleries: `small` asks for a small copy, so that many fit into a phone's memory. */
  transform(path: string | null | undefined, small = false): string | undefined {
    if (!this.opened || path !== this.path) this.open(path, small);
    return this.address();
  }

  ngOnDestroy() {
    void this.opened?.then(releaseDisplayAddress);
    this.opened = undefined;
  }

  private open(path: string | null | undefined, small: boolean) {
    this.ngOnDestroy();
    this.path = path;
    const opened = path ? this.files.openPicture(path, small).catch(() => '') : Promise.resolve('');
    this.opened = opened;
    void opened.then((address) => {
      if (opened === this.opened) this.address.set(address);
    });
  }
}
