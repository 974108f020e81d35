import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  effect,
  inject,
  input,
  signal,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { releaseDisplayAddress } from '@/tools/device/files';
import { FileService } from '../../services/file.service';

/** A picture that lies on the device. It fills the place it is given, whole and undistorted. */
@Component({
  selector: 'oxa-picture',
  imports: [TranslatePipe],
  template: `
    @if (isMissing()) {
      <p>{{ 'File.NOT_FOUND_ERR' | translate }}</p>
    } @else if (address()) {
      <img
        [src]="address()"
        [alt]="'Photo.AttachedPhoto' | translate"
        (error)="isMissing.set(true)"
      />
    }
  `,
  styleUrl: './picture.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PictureComponent {
  /** The stored path. */
  readonly fileLocation = input<string | null>();
  /** For galleries: shows a small copy, so that many fit into a phone's memory. */
  readonly small = input(false, { transform: booleanAttribute });

  protected readonly address = signal<string | undefined>(undefined);
  protected readonly isMissing = signal(false);

  private readonly files = inject(FileService);

  constructor() {
    effect((onCleanup) => {
      const opened = this.open(this.fileLocation(), this.small());
      let isCurrent = true;
      void opened.then((address) => {
        if (!isCurrent) return;
        this.address.set(address);
        this.isMissing.set(!address);
      });
      onCleanup(() => {
        isCurrent = false;
        void opened.then((address) => address && releaseDisplayAddress(address));
      });
    });
  }

  private open(fileLocation: string | null | undefined, small: boolean) {
    if (!fileLocation) return Promise.resolve(undefined);
    return this.files.openPicture(fileLocation, small).catch(() => undefined);
  }
}
