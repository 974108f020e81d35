import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  input,
  linkedSignal,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PhotoUrlPipe } from '@/shared/pipes/photo-url.pipe';

/** A picture that lies on the device. It fills the place it is given, whole and undistorted. */
@Component({
  selector: 'oxa-picture',
  imports: [PhotoUrlPipe, TranslatePipe],
  template: `
    @let address = fileLocation() | photoUrl: small();
    @if (address === '' || isBroken()) {
      <p>{{ 'File.NOT_FOUND_ERR' | translate }}</p>
    } @else if (address) {
      <img [src]="address" [alt]="'Photo.AttachedPhoto' | translate" (error)="isBroken.set(true)" />
    }
  `,
  styleUrl: './picture.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PictureComponent {
  /** The stored path. */
  readonly fileLocation = input<string | null>();
  /** For galleries. */
  readonly small = input(false, { transform: booleanAttribute });

  protected readonly isBroken = linkedSignal({
    source: this.fileLocation,
    computation: () => false,
  });
}
