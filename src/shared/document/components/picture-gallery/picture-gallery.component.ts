/*
 * Draws pictures as buttons and emits the one that is tapped, without keeping a selection of its
 * own. The parent owns the set of chosen guids and passes it in again after a change. Linked
 * pictures load straight from their address, the others through `oxa-picture`.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { checkmarkCircle, ellipseOutline } from 'ionicons/icons';
import { PictureComponent } from '../picture/picture.component';

interface GalleryPicture {
  /**
   * Identifies the button in the loop and is looked up in `selected`, so it must be unique in the
   * list.
   */
  guid: string;
  /** The stored path, or the address of a picture that is kept in the web. */
  fileLocation?: string | null;
  /**
   * Only 'Link' is treated apart; null or another value counts as a stored picture.
   */
  type?: string | null;
}

/** Small pictures, three in a row. */
@Component({
  selector: 'picture-gallery',
  imports: [IonIcon, PictureComponent, TranslatePipe],
  template: `
    @for (picture of pictures(); track picture.guid) {
      <button
        type="button"
        [attr.aria-label]="'Photo.AttachedPhoto' | translate"
        [attr.aria-pressed]="selected()?.has(picture.guid)"
        (click)="pictureClick.emit(picture)"
      >
        @if (picture.type === 'Link') {
          <img alt="" [src]="picture.fileLocation" />
        } @else {
          <oxa-picture small [fileLocation]="picture.fileLocation" />
        }
        @if (selected(); as selected) {
          <ion-icon
            [icon]="selected.has(picture.guid) ? icons.chosen : icons.notChosen"
            aria-hidden="true"
          />
        }
      </button>
    }
  `,
  styleUrl: './picture-gallery.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PictureGalleryComponent<Picture extends GalleryPicture> {
  readonly pictures = input.required<readonly Picture[]>();
  /** While pictures are being chosen: the guids of those that are. */
  readonly selected = input<ReadonlySet<string>>();

  readonly pictureClick = output<Picture>();

  /**
   * With an empty `selected` each picture gets the open circle; with undefined there is no icon
   * and no `aria-pressed`.
   */
  protected readonly icons = { chosen: checkmarkCircle, notChosen: ellipseOutline };
}
