import { ChangeDetectorRef, inject, type OnDestroy, Pipe, type PipeTransform } from '@angular/core';
import { findDisplayAddress } from '@/tools/device/files';

/** The address from which an `<img>` loads a picture, given its full path on the device. */
@Pipe({ name: 'photoUrl', pure: false })
export class PhotoUrlPipe implements OnDestroy, PipeTransform {
  private readonly screen = inject(ChangeDetectorRef);
  private path?: string | null;
  private address?: string;

  transform(path: string | null | undefined): string | undefined {
    if (path !== this.path) this.load(path);
    return this.address;
  }

  ngOnDestroy() {
    this.load(undefined);
  }

  private load(path: string | null | undefined) {
    // A browser keeps the picture in memory until it is told otherwise.
    if (this.address) URL.revokeObjectURL(this.address);
    this.path = path;
    const found = path ? findDisplayAddress(path) : undefined;
    this.address = typeof found === 'string' ? found : undefined;
    if (found instanceof Promise) {
      // Where the file is missing, the image says so with its own text.
      void found.catch(() => path!).then((address) => this.show(path!, address));
    }
  }

  private show(path: string, address: string) {
    if (path !== this.path) return URL.revokeObjectURL(address);
    this.address = address;
    this.screen.markForCheck();
  }
}
