import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  model,
  output,
  viewChild,
} from '@angular/core';
import { IonButton, IonButtons, IonContent, IonHeader, IonIcon, IonToolbar } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronBack, chevronForward } from 'ionicons/icons';
import { PictureComponent } from '../picture/picture.component';

interface PictureSlide {
  guid: string;
  fileLocation?: string | null;
  /** The picture itself is kept elsewhere. */
  isLink: boolean;
}

/**
 * A dialog's pictures, one at a time: the user turns to the next with a finger, or with the buttons below.
 * The content is the buttons for the one on screen.
 */
@Component({
  selector: 'picture-slides',
  imports: [
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonIcon,
    IonToolbar,
    PictureComponent,
    TranslatePipe,
  ],
  templateUrl: './picture-slides.component.html',
  styleUrl: './picture-slides.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PictureSlidesComponent {
  readonly pictures = input.required<readonly PictureSlide[]>();
  readonly position = model(0);
  readonly linkClick = output<PictureSlide>();
  readonly closeClick = output<void>();

  protected readonly icons = { chevronBack, chevronForward };

  private readonly strip = viewChild.required<ElementRef<HTMLElement>>('strip');

  /** The width at which the strip was last put to its picture. */
  private width = 0;

  constructor() {
    // A dialog is built before it has a size, and has another when the device is turned.
    const whenSized = new ResizeObserver(() => this.showPosition());
    afterRenderEffect(() => {
      this.pictures();
      whenSized.observe(this.element);
      this.showPosition();
    });
    inject(DestroyRef).onDestroy(() => whenSized.disconnect());
  }

  protected follow() {
    // A strip that changes its size moves too: then it is not the user who turns to another picture.
    if (this.element.clientWidth === this.width) this.position.set(this.getShownPosition());
  }

  protected turn(direction: 1 | -1) {
    this.element.scrollBy({ left: direction * this.width, behavior: 'smooth' });
  }

  /** Its neighbours are at hand when the user turns; the others would only fill the memory. */
  protected isNear(index: number): boolean {
    return Math.abs(index - this.position()) <= 1;
  }

  private showPosition() {
    const position = this.position();
    const { clientWidth } = this.element;
    // The strip that the user is turning must not be pulled to the edge of a picture.
    if (clientWidth === this.width && position === this.getShownPosition()) return;
    this.width = clientWidth;
    this.element.scrollLeft = position * clientWidth;
  }

  private getShownPosition(): number {
    return Math.round(this.element.scrollLeft / this.width);
  }

  private get element() {
    return this.strip().nativeElement;
  }
}
