import { LOCALE_ID } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { beforeEach, describe, expect, it } from 'vitest';
import { GeoLocationHelper } from './geo-location-helper';

describe('distances', () => {
  let geo: GeoLocationHelper;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    geo = TestBed.inject(GeoLocationHelper);
  });

  it.each([
    [1234.5, '1.23 km'],
    [1000, '1 km'],
    [999.999, '1000 m'],
    [12.345, '12.35 m'],
    [1, '1 m'],
    [0.5, '0 m'],
    [undefined, '0 km'],
  ])('writes %s m as %s', (meters, text) => {
    expect(geo.getFormattedDistanceMetric(meters)).toBe(text);
  });

  it('writes them as the user does', () => {
    TestBed.resetTestingModule();
    const danish = { provide: LOCALE_ID, useValue: 'da-DK' };
    TestBed.configureTestingModule({ providers: [provideTranslateService(), danish] });
    expect(TestBed.inject(GeoLocationHelper).getFormattedDistanceMetric(3420)).toBe('3,42 km');
  });

  it('measures a point distance, also one that rounding has pushed above the same place', () => {
    expect(geo.getPointDistanceInMeters(Math.cos(1 / 6371))).toBeCloseTo(1000, 3);
    expect([1, 1.0000001, null].map((value) => geo.getFormattedPointDistance(value))).toEqual([
      '0 m',
      '0 m',
      '0 m',
    ]);
  });
});
