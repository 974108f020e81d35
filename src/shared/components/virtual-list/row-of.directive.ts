import { Directive, input } from '@angular/core';

/** Tells the template of a row of which records it is, so that a misspelled property is found. */
@Directive({ selector: 'ng-template[rowOf]' })
export class RowOfDirective<Row> {
  readonly rowOf = input.required<readonly Row[]>();

  static ngTemplateContextGuard<Row>(
    _template: RowOfDirective<Row>,
    _context: unknown,
  ): _context is { $implicit: Row } {
    return true;
  }
}
