import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  input,
  model,
  output,
  viewChild,
} from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronBack, chevronForward } from 'ionicons/icons';
import { PictureComponent } from '../picture/picture.component';

export interface PictureSlide {
  guid: string;
  fileLocation?: string | null;
  /** The picture itself is kept elsewhere. */
  isLink: boolean;
}

/** Pages through pictures, one at a time: with a finger, or with the buttons below. */
@Component({
  selector: 'picture-slides',
  imports: [IonButton, IonIcon, PictureComponent, TranslatePipe],
  templateUrl: './picture-slides.component.html',
  styleUrl: './picture-slides.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PictureSlidesComponent {
  readonly pictures = input.required<readonly PictureSlide[]>();
  readonly position = model(0);
  readonly linkClick = output<PictureSlide>();

  protected readonly icons = { chevronBack, chevronForward };

  private readonly strip = viewChild.required<ElementRef<HTMLElement>>('strip');

  constructor() {
    afterRenderEffect(() => {
      this.pictures();
      const position = this.position();
      if (position !== this.getShownPosition()) this.element.scrollLeft = position * this.width;
    });
  }

  protected follow() {
    this.position.set(this.getShownPosition());
  }

  protected turn(direction: 1 | -1) {
    this.element.scrollBy({ left: direction * this.width, behavior: 'smooth' });
  }

  /** Its neighbours are at hand when the user turns; the others would only fill the memory. */
  protected isNear(index: number): boolean {
    return Math.abs(index - this.position()) <= 1;
  }

  private getShownPosition(): number {
    return Math.round(this.element.scrollLeft / this.width);
  }

  private get element() {
    return this.strip().nativeElement;
  }

  private get width() {
    return this.element.clientWidth || 1;
  }
}
