import { inject, Pipe, type PipeTransform } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

/** The user's word for a member of an enumeration. */
@Pipe({ name: 'enumValue' })
export class EnumValuePipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(enumValue: string | number, enumType: string): string {
    return this.translate.instant(`Enum.${enumType}.${enumValue}`) as string;
  }
}
