import { Injectable, inject, Pipe, type PipeTransform } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

/** Hours with a fraction, as people read them: 1.5 is "1 h 30 m ". */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'manhour', pure: false })
export class ManhourPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(value: number | null | undefined): string {
    const { hours, minutes } = splitManhours(Math.abs(value ?? 0));
    const sign = (value ?? 0) < 0 ? '-' : '';
    const [hourText, minuteText] = ['General.HourChr', 'General.MinuteChr'].map((key) =>
      this.translate.instant(key),
    );
    return `${sign}${hours} ${hourText} ${minutes} ${minuteText} `;
  }
}

/** Rounded to whole minutes first, so that a sum just below a full hour does not end in 60 minutes. */
export function splitManhours(value: number) {
  const inMinutes = Math.round(value * 60);
  return { hours: Math.floor(inMinutes / 60), minutes: inMinutes % 60 };
}

/** The other way round, with the two decimals that are enough to find every minute again. */
export function manhoursToNumber(hours: number, minutes: number): number {
  return Math.round((hours + minutes / 60) * 100) / 100;
}
