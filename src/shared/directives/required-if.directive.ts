import { ChangeDetectorRef, Directive, effect, inject, input } from '@angular/core';
import {
  type AbstractControl,
  NG_VALIDATORS,
  type ValidationErrors,
  type Validator,
} from '@angular/forms';

/** An input of a form that must be filled in only while the condition holds. */
@Directive({
  selector: '[requiredIf]',
  providers: [{ provide: NG_VALIDATORS, useExisting: RequiredIfDirective, multi: true }],
})
export class RequiredIfDirective implements Validator {
  readonly requiredIf = input<unknown>();

  private validateAgain?: () => void;

  constructor() {
    const screen = inject(ChangeDetectorRef);
    // Options arrive after the first look at the field.
    effect(() => {
      this.requiredIf();
      this.validateAgain?.();
      screen.markForCheck();
    });
  }

  validate({ value }: AbstractControl<unknown>): ValidationErrors | null {
    const condition = this.requiredIf();
    const isEmpty = !value || (Array.isArray(value) && value.length === 0);
    return condition && isEmpty ? { requiredIf: { condition } } : null;
  }

  registerOnValidatorChange(validateAgain: () => void): void {
    this.validateAgain = validateAgain;
  }
}
