import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  inject,
  type OnDestroy,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton, ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { type CodeReader, startCodeReader } from '@/tools/device/code-reader';

/**
 * Looks for a code with the camera, if there is one. Hand-held scanners write like a keyboard and end
 * with Enter, so one box serves them and a user who types the code from the label.
 */
@Component({
  selector: 'scan-dialog',
  imports: [IonButton, TranslatePipe],
  template: `
    <h1>{{ 'General.Scan' | translate }}</h1>
    <div id="camera-picture"></div>
    @if (reader()?.hasLight) {
      <ion-button fill="outline" [attr.aria-pressed]="lightIsOn()" (click)="switchLight()">
        {{ 'General.Light' | translate }}
      </ion-button>
    }
    <form (submit)="confirm($event)">
      <label>
        {{ 'General.ScanHelp' | translate }}
        <input #box class="field-entry" type="text" autocomplete="off" />
      </label>
      <div class="dialog-actions">
        <ion-button fill="clear" (click)="close()">{{ 'General.Cancel' | translate }}</ion-button>
        <ion-button class="main-action" type="submit">{{ 'General.Ok' | translate }}</ion-button>
      </div>
    </form>
  `,
  styleUrl: './scan-dialog.component.scss',
  host: { class: 'ion-page', '(document:keydown)': 'typeIntoBox($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ScanDialogComponent implements OnDestroy {
  static async show(modals: ModalController): Promise<string | undefined> {
    const dialog = await modals.create({
      component: ScanDialogComponent,
      cssClass: 'picker-dialog',
    });
    await dialog.present();
    return (await dialog.onDidDismiss<string>()).data;
  }

  protected readonly reader = signal<CodeReader | undefined>(undefined);
  protected readonly lightIsOn = signal(false);
  private readonly box = viewChild.required<ElementRef<HTMLInputElement>>('box');
  private readonly modals = inject(ModalController);
  private isClosed = false;

  async ionViewDidEnter() {
    try {
      const reader = await startCodeReader('camera-picture', (code) => this.close(code));
      if (this.isClosed) await reader.stop();
      else this.reader.set(reader);
    } catch {
      this.box().nativeElement.focus();
    }
  }

  ngOnDestroy() {
    this.isClosed = true;
    void this.reader()?.stop();
  }

  protected switchLight() {
    this.lightIsOn.update((isOn) => !isOn);
    return this.reader()?.switchLight(this.lightIsOn());
  }

  /** While the camera looks, the box has no focus: an on-screen keyboard would cover the picture. */
  protected typeIntoBox({ key, target }: KeyboardEvent) {
    const isOnButton = target instanceof Element && target.closest('ion-button');
    if (key.length === 1 && !isOnButton) this.box().nativeElement.focus();
  }

  protected confirm(event: Event) {
    event.preventDefault();
    this.close(this.box().nativeElement.value);
  }

  protected close(code = '') {
    if (this.isClosed) return;
    this.isClosed = true;
    void this.modals.dismiss(code.trim() || undefined);
  }
}
