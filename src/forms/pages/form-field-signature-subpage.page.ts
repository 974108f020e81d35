/*
 * Shows a field's signature as an image, as a placeholder that opens the server's document, or,
 * when there is none, as a canvas to sign on. Computed signals choose between these from the
 * form's state, and the pad is built once the canvas exists and the page has been entered. The end
 * of each stroke writes the drawing into the field and marks the form as changed; clearing empties
 * the field and brings the canvas back.
 */
import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  type ElementRef,
  inject,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { IonButton, IonButtons, IonContent, IonHeader, IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { trashOutline } from 'ionicons/icons';
import SignaturePad from 'signature_pad';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { newGuid } from '@/tools/guid';
import { isTrue } from '@/tools/values';
import { FormSubPageBase } from '../components/wizard/form-sub-page.base';
import { KolvaneFormSignatureEntity } from '../model/kolvane-form-signature.entity';
import { SignatureService } from '../services/signature.service';

/** Stands for a signature that only the server has. */
const PLACEHOLDER = './assets/images/signature_click_to_view.svg';

/** The user signs a form here. Each stroke is part of the form as soon as it is drawn. */
@Component({
  selector: 'form-field-signature-subpage',
  imports: [IonButton, IonButtons, IonContent, IonHeader, IonIcon, ToolbarComponent, TranslatePipe],
  template: `
    <ion-header>
      <oxa-toolbar
        [title]="'General.Signature' | translate"
        [showBackButton]="true"
        (back)="goBack()"
      >
        <ion-buttons slot="end">
          <ion-button
            [attr.aria-label]="'General.Clear' | translate"
            [disabled]="isReadOnly()"
            (click)="clearPad()"
          >
            <ion-icon slot="icon-only" [icon]="trash" aria-hidden="true" />
          </ion-button>
        </ion-buttons>
      </oxa-toolbar>
    </ion-header>
    <ion-content>
      <p class="field-caption">{{ state()?.Caption }}</p>
      @if (signature(); as image) {
        <button type="button" [class.link]="isLink()" (click)="openLink()">
          <img [alt]="'General.Signature' | translate" [src]="image" />
        </button>
      } @else {
        <div class="pad" #frame>
          <canvas #canvas height="154" [attr.aria-label]="'General.Signature' | translate"></canvas>
        </div>
      }
    </ion-content>
  `,
  styles: `
    ion-content {
      --background: var(--ground);
    }
    p {
      margin: 0;
      padding: 1rem 0.5rem 0.5rem;
    }
    .pad {
      padding: 0 7.5px;
    }
    canvas {
      display: block;
      background: #ffffff;
      box-shadow: var(--shadow);
      touch-action: none;
    }
    button {
      width: calc(100% - 15px);
      margin: 0 7.5px;
      padding: 0.5rem;
      border: 0;
      background: #ffffff;
      text-align: start;
    }
    img {
      height: 140px;
      max-width: 100%;
      object-fit: contain;
    }
    .link img {
      margin-inline-start: 20%;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldSignatureSubPageComponent extends FormSubPageBase {
  private readonly signatures = inject(SignatureService);
  private readonly signaturePadOptions = {
    minWidth: 1,
    maxWidth: 2,
    penColor: '#000000',
    backgroundColor: '#FFFFFF',
  };

  private readonly canvas = viewChild<ElementRef<HTMLCanvasElement>>('canvas');
  /**
   * The box around the canvas, measured to give the canvas its width.
   */
  private readonly frame = viewChild<ElementRef<HTMLElement>>('frame');
  /** The signature is being drawn: the pad stays, although the field has a signature now. */
  private readonly isDrawing = signal(false);
  /**
   * Set on entering the page and never reset. As the render effect reads it, the pad is built
   * then, even if the canvas was rendered earlier.
   */
  private readonly isShown = signal(false);
  private readonly drawn = computed(() => this.state()?.SignatureObject?.signatureBase64);
  /**
   * The field names a signature but no image is at hand: the placeholder is shown, and a tap on it
   * fetches the document.
   */
  protected readonly isLink = computed(() => !this.drawn() && !!this.state()?.Signature);
  protected readonly signature = computed(() => {
    // This comes first because after one stroke the field has an image. Showing it would remove
    // the canvas under the user's hand before a second stroke.
    if (this.isDrawing()) return undefined;
    return this.drawn() ?? (this.isLink() ? PLACEHOLDER : undefined);
  });
  protected readonly trash = trashOutline;

  private pad?: SignaturePad;

  constructor() {
    super();
    afterRenderEffect({
      write: () => {
        const [canvas, frame] = [this.canvas()?.nativeElement, this.frame()?.nativeElement];
        // The canvas is absent while an image is shown. Once clearing has brought it back, the
        // view queries change and this runs again, which gives the new canvas its own pad.
        if (!canvas || !frame || !this.isShown()) return;
        // The 15 are the frame's left and right padding of 7.5px each, which clientWidth includes:
        // a frame of 375 gives a canvas of 360. Setting the width also empties a canvas, so it has
        // to come before the pad is created.
        canvas.width = frame.clientWidth - 15;
        // What else changes must not wipe the pad.
        this.pad = untracked(() => this.createPad(canvas));
      },
    });
  }

  /** Before that the page has no width. */
  ionViewDidEnter() {
    this.isShown.set(true);
  }

  protected clearPad() {
    // Ends the drawing state, so that the page follows the field again. With the field emptied
    // below, that still means the canvas.
    this.isDrawing.set(false);
    // There is no pad yet when the page opened with an image.
    this.pad?.clear();
    const field = this.field();
    // Clearing a field that has no signature wipes the pad at most and does not mark the form as
    // changed.
    if (!field || !(field.Signature || field.Value)) return;
    // The three belong together: the image, the reference to it and the value of the field.
    // savePad sets the same three.
    Object.assign(field, { SignatureObject: null, Signature: null, Value: null });
    this.markChanged();
  }

  protected async openLink() {
    // The button also surrounds an image that is already at hand. A tap on that one does nothing.
    if (!this.isLink()) return;
    await this.signatures.openDocument(this.state()?.Signature ?? undefined, 'signature.jpg');
  }

  private createPad(canvas: HTMLCanvasElement): SignaturePad {
    const pad = new SignaturePad(canvas, this.signaturePadOptions);
    // The pad stops listening to the pointer, so a read-only form shows a canvas that takes no
    // strokes.
    if (this.isReadOnly()) pad.off();
    // Saving after each stroke means that no separate step is needed to accept the signature.
    pad.addEventListener('endStroke', () => this.savePad(pad));
    return pad;
  }

  private savePad(pad: SignaturePad) {
    const field = this.field();
    // Checked again at each stroke, since the pad was switched off or left on according to the
    // state at its creation.
    if (!field || this.isReadOnly()) return;
    this.isDrawing.set(true);
    // The first stroke finds no object and creates one with a new guid. The second finds it not
    // yet uploaded and replaces the image under the same guid. After an upload, the next stroke
    // starts a new object with another guid.
    const drawn = field.SignatureObject;
    // The server keeps what it has got: more strokes make another signature.
    const signature = drawn && !isTrue(drawn.uploaded) ? drawn : this.createSignature();
    // The image is the whole pad, not just the last stroke, so overwriting the earlier image loses
    // nothing.
    signature.signatureBase64 = pad.toDataURL('image/png');
    field.SignatureObject = signature;
    // The reference and the value both carry the guid of the object, so they must be renewed
    // whenever the object may be a new one.
    field.Signature = { Guid: signature.guid };
    field.Value = signature.guid;
    this.markChanged();
  }

  private createSignature(): KolvaneFormSignatureEntity {
    // The id of the page is the guid of the form, which serves both as the parent and as the form
    // of the signature.
    const guid = this.id();
    return Object.assign(new KolvaneFormSignatureEntity(), {
      guid: newGuid(),
      parentGuid: guid,
      kolvaneFormGuid: guid,
      fieldname: this.field()?.FieldName,
      uploaded: false,
      deleted: false,
    });
  }
}
