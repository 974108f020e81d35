import { TestBed } from '@angular/core/testing';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { ManhourPipe, manhoursToNumber, splitManhours } from './manhour.pipe';

describe('man-hours', () => {
  it.each([
    [null, '0 h 0 m '],
    [1.5, '1 h 30 m '],
    [2.08, '2 h 5 m '],
    [0.98, '0 h 59 m '],
    [1.999, '2 h 0 m '],
    [0.07 + 0.58 + 0.35, '1 h 0 m '],
    [123.25, '123 h 15 m '],
    [-1.25, '-1 h 15 m '],
  ])('%s reads "%s"', (value, text) => {
    TestBed.configureTestingModule({ providers: [provideTranslateService({ lang: 'en' })] });
    const texts = { General: { HourChr: 'h', MinuteChr: 'm' } };
    TestBed.inject(TranslateService).setTranslation('en', texts);
    expect(TestBed.inject(ManhourPipe).transform(value)).toBe(text);
  });

  it('finds every picked minute again, also beyond 99 hours', () => {
    for (const hours of [0, 2, 99, 100, 1234]) {
      for (let minutes = 0; minutes < 60; minutes++) {
        expect(splitManhours(manhoursToNumber(hours, minutes))).toEqual({ hours, minutes });
      }
    }
    expect([manhoursToNumber(0, 20), manhoursToNumber(99, 59)]).toEqual([0.33, 99.98]);
  });
});
