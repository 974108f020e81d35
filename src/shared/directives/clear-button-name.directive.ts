import { DestroyRef, Directive, ElementRef, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

/** Workaround (@ionic/angular 9.0): the button that empties a field is "reset". Without this, so it is read aloud. */
@Directive({ selector: 'ion-input[clearInput]' })
export class ClearButtonNameDirective {
  constructor() {
    const field = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const name = inject(TranslateService).instant('General.Clear') as string;
    // The button comes and goes with what may be typed.
    const naming = new MutationObserver(() =>
      field.querySelector('.input-clear-icon')?.setAttribute('aria-label', name),
    );
    naming.observe(field, { childList: true, subtree: true });
    inject(DestroyRef).onDestroy(() => naming.disconnect());
  }
}
