import { DestroyRef, Directive, ElementRef, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

/** The kit calls the button that empties a field "reset", in every language. */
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
