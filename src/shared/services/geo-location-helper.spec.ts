import { LOCALE_ID } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { beforeEach, describe, expect, it } from 'vitest';
import { GeoLocationHelper } from './geo-location-helper';

const coords = vi.hoisted(() => ({ latitude: 57.04881234, longitude: 9.9217, accuracy: 0 }));
vi.mock('@capacitor/geolocation', () => ({
  Geolocation: { getCurrentPosition: async () => ({ coords }) },
}));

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

it.each([
  ['a place to store', 0, 1000, true],
  ['no approximate place to store', 0, 1001, false],
  ['an approximate place to look around', 60_000, 2000, true],
])('gives %s', async (_name, maximumAge, accuracy, isGiven) => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  coords.accuracy = accuracy;
  const position = TestBed.inject(GeoLocationHelper).getCoordinates(undefined, maximumAge);
  if (isGiven) expect(await position).toEqual({ latitude: 57.048812, longitude: 9.9217, accuracy });
  else await expect(position).rejects.toThrow('Job.LocationServicesDisabled');
});
