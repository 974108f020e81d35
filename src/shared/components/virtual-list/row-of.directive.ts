import { Directive, input } from '@angular/core';
import type { Rows } from '@/tools/found-rows';

/** Tells the template of a row of which records it is, so that a misspelled property is found. */
@Directive({ selector: 'ng-template[rowOf]' })
export class RowOfDirective<Row> {
  readonly rowOf = input.required<Rows<Row>>();

  static ngTemplateContextGuard<Row>(
    _template: RowOfDirective<Row>,
    _context: unknown,
  ): _context is { $implicit: Row } {
    return true;
  }
}
