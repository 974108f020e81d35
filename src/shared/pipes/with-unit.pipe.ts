import { Pipe, type PipeTransform } from '@angular/core';

/** A caption with the unit of its values, such as "Value [h]". */
@Pipe({ name: 'withUnit' })
export class WithUnitPipe implements PipeTransform {
  transform(caption: string, unit: string | null | undefined): string {
    return unit ? `${caption} [${unit}]` : caption;
  }
}
