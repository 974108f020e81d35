import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  viewChild,
} from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { IonButton, IonIcon, IonSearchbar } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { closeCircle, qrCodeOutline } from 'ionicons/icons';
import { Subject } from 'rxjs';
import { EventTopic } from '@/tools/event-topics';
import { ScannerService } from './scan-dialog/scanner.service';
import { AlertService } from '../services/alert.service';
import { listenTo } from '../services/events.service';

const TYPING_PAUSE = 500;

/** The search box of list and search pages. It only reports; the page searches. */
@Component({
  selector: 'oxa-searchbar',
  imports: [IonButton, IonIcon, IonSearchbar, TranslatePipe],
  templateUrl: './oxa-searchbar.component.html',
  styleUrl: './oxa-searchbar.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OxaSearchBarComponent {
  readonly searchValue = input<string>();
  /** What is searched: with another one the box shows `searchValue` again, whatever was typed meanwhile. */
  readonly subject = input<unknown>();
  readonly hideQrScanner = input(false);
  readonly qrSearch = input(false);
  readonly minLength = input(0);
  readonly autofocus = input(false);

  readonly doSearch = output<string>();
  readonly doSubmit = output<string>();
  readonly clear = output<void>();
  readonly qrClick = output<string>();
  private readonly qrCleared = new Subject<void>();
  readonly qrClear = outputFromObservable(this.qrCleared);

  protected readonly text = linkedSignal(() => {
    this.subject();
    return this.searchValue() ?? '';
  });
  protected readonly scanMode = linkedSignal(() => this.qrSearch());
  protected readonly icons = { clear: closeCircle, scan: qrCodeOutline };

  /** The page knows of this text. */
  private reported = '';
  private readonly box = viewChild(IonSearchbar);
  private readonly scanner = inject(ScannerService);
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);
  private readonly life = inject(DestroyRef);

  constructor() {
    this.reportAfterTyping();
    effect(() => void this.nameControls(this.box()));
    listenTo(EventTopic.KeyboardClosing, () => this.blurSearchBar());
    // The page may stay open beneath the log-in.
    listenTo(EventTopic.UserChanged, () => this.empty());
    afterNextRender(() => {
      if (this.autofocus()) void this.takeFocus();
    });
  }

  protected onSubmit(event: Event) {
    event.preventDefault();
    this.reported = this.text();
    this.doSubmit.emit(this.text());
    void this.blurSearchBar();
  }

  protected async onQrClick() {
    const showedHits = this.scanMode();
    this.scanMode.set(true);
    try {
      const code = await this.scanner.scan();
      if (code === undefined) {
        // The page still shows what an earlier code led to; here the user leaves it.
        this.scanMode.set(showedHits);
      } else if (!this.life.destroyed) {
        this.qrClick.emit(code);
      }
    } catch (error) {
      this.alerts.showError(this.alerts.describeFailure(error));
    }
  }

  protected clearQr() {
    this.scanMode.set(false);
    if (this.qrCleared.observed) {
      this.qrCleared.next();
    } else {
      this.doSearch.emit(this.text());
    }
  }

  private empty() {
    this.scanMode.set(false);
    this.onInput('');
  }

  /** An emptied box waits for no pause: the page may still show what it has searched for on its own. */
  protected onInput(text: string) {
    this.text.set(text);
    if (!text) this.report(text);
  }

  private report(text: string) {
    this.reported = text;
    if (!text) {
      this.clear.emit();
    } else if (text.length >= this.minLength()) {
      this.doSearch.emit(text);
    }
  }

  private reportAfterTyping() {
    effect((onCleanup) => {
      const text = this.text();
      if (this.scanMode() || text === this.reported) {
        return;
      }
      const pause = setTimeout(() => {
        // It may have been submitted meanwhile.
        if (text !== this.reported) this.report(text);
      }, TYPING_PAUSE);
      onCleanup(() => clearTimeout(pause));
    });
  }

  /** Workaround (@ionic/angular 9.0): it names them in English only. Without this, so they are read aloud. */
  private async nameControls(box: IonSearchbar | undefined) {
    const input = await box?.getInputElement();
    if (!input) return;
    const clear = input.parentElement?.querySelector('.searchbar-clear-button');
    input.setAttribute('aria-label', this.translate.instant('General.Search') as string);
    clear?.setAttribute('aria-label', this.translate.instant('General.Clear') as string);
  }

  /** The menu by which the user came here has the focus until it has closed. */
  private async takeFocus() {
    // Workaround (@ionic/angular 9.0): `getOpen` knows no menu that moves in. Without this, that takes the cursor.
    const menu = document.querySelector('ion-menu.show-menu');
    if (menu) {
      await new Promise((resolve) => menu.addEventListener('ionDidClose', resolve, { once: true }));
    }
    (await this.box()?.getInputElement())?.focus();
  }

  private async blurSearchBar() {
    (await this.box()?.getInputElement())?.blur();
  }
}
