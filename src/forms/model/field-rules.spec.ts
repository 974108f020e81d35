import { KolvaneFormField } from './kolvane-form-field';
import { provideTestApp } from '@/testing/test-app';
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';

const day = (text: string) => `/Date(${Date.parse(text)})/`;

describe('what is wrong with a field', () => {
  beforeEach(() => {
    provideTestApp();
    vi.useFakeTimers({ now: new Date(2024, 4, 10, 14), toFake: ['Date'] });
  });
  afterEach(() => vi.useRealTimers());

  const judge = (field: KolvaneFormField) => {
    KolvaneFormField.SetErrorMessage(TestBed.inject(TranslateService), field);
    return field;
  };

  it.each([
    [{ Value: 0, MinNumberValue: 5 }, 'Value must minimum be 5'],
    [{ Value: -3, MinNumberValue: 0, MaxNumberValue: 10 }, ''],
    [{ Value: 11, MinNumberValue: 1, MaxNumberValue: 10 }, 'Value must be between 1 and 10'],
    [{ Value: '1,5', MaxNumberValue: 1 }, 'Value must maximum be 1'],
    [{ Value: ',5' }, 'Invalid number '],
    [{ Value: '1,5.2' }, 'Invalid number '],
    [{ Value: 'abc' }, 'Invalid number '],
    [{ Value: '12abc' }, 'Value must be a valid number (123.45)'],
    [{ Value: '2,350', NumberFormat: '####.###' }, 'Value must be a valid number (123.45)'],
    [{ Value: 1234567890 }, 'Value does not match number format #########.##'],
    [{ Value: '0,234' }, 'Value does not match number format #########,##'],
    [{ Value: -123456789 }, ''],
    [{ Value: 12.5, NumberFormat: '####' }, 'Value does not match number format ####'],
    [
      { Value: 1234567890, MaxNumberValue: 100 },
      'Value must maximum be 100\nValue does not match number format #########.##',
    ],
  ])('a number: %o', (keys, message) => {
    expect(judge({ FieldType: 'Number', ...keys })).toMatchObject({
      ErrorMessage: message,
      IsBroken: message !== '',
    });
  });

  it.each([
    [{ Value: 22, MinNumberValue: 20.825, MaxNumberValue: 21 }, 'between 20,825 and 21'],
    [{ Value: 22, MaxNumberValue: 20.5 }, 'maximum be 20,5'],
    [{ Value: 1234.5, NumberFormat: '###.###' }, 'number format ###,###'],
    [{ Value: '1.2345', NumberFormat: '###.###' }, 'number format ###,###'],
  ])('on a Danish phone, limits as they are typed there: %o', (keys, message) => {
    vi.spyOn(navigator, 'language', 'get').mockReturnValue('da-DK');
    expect(judge({ FieldType: 'Number', ...keys }).ErrorMessage).toContain(message);
    vi.restoreAllMocks();
  });

  it.each([
    [
      { Value: 'abc', MinTextLength: 5, MaxTextLength: 10 },
      'Value must have a length between 5 and 10',
    ],
    [{ Value: 'abc', MinTextLength: 5 }, 'Value must have a length larger than 5'],
    [{ Value: 'abc', MaxTextLength: 2 }, 'Value must have a length smaller than 2'],
    [{ Value: '', MinTextLength: 5, Mandatory: true }, ''],
  ])('a text: %o', (keys, message) => {
    expect(judge({ FieldType: 'InputText', ...keys })).toMatchObject({
      ErrorMessage: message,
      IsBroken: message !== '',
    });
  });

  const may = { MinDateTime: day('2024-05-01'), MaxDateTime: day('2024-05-31') };
  const lastWeek = { DynamicDateType: 'BeforeToday', DynamicDateOffset: 7 } as const;
  const nextDays = { DynamicDateType: 'AfterToday', DynamicDateOffset: 2 } as const;
  it.each([
    ['2024-05-31T23:00:00Z', may, ''],
    ['2024-06-01T00:00:01Z', may, 'Date must be between 01-05-2024 and 31-05-2024'],
    ['2024-04-30T23:00:00Z', { MinDateTime: may.MinDateTime }, 'Date must be after 01-05-2024'],
    ['2024-06-02T00:00:00Z', { MaxDateTime: may.MaxDateTime }, 'Date must be before 31-05-2024'],
    ['2024-05-10T15:00:00Z', lastWeek, 'Date must be between 03-05-2024 and 10-05-2024'],
    ['2024-05-10T00:00:00Z', lastWeek, ''],
    ['2024-05-02T13:00:00Z', lastWeek, 'Date must be between 03-05-2024 and 10-05-2024'],
    ['2024-05-12T13:00:00Z', nextDays, ''],
    ['2024-05-12T15:00:00Z', nextDays, 'Date must be between 10-05-2024 and 12-05-2024'],
    ['2024-05-10T15:00:00Z', { DynamicDateType: 'BeforeToday' }, 'Date must be today or earlier.'],
    ['2024-05-09T13:00:00Z', { DynamicDateType: 'AfterToday' }, 'Date must be today or later.'],
    ['2024-05-09T15:00:00Z', { DynamicDateType: 'AfterToday' }, ''],
    ['no date', { DynamicDateType: 'AfterToday' }, 'Date must be today or later.'],
    ['no date', may, ''],
  ] as const)('the date %s with %o', (Value, keys, message) => {
    expect(judge({ FieldType: 'DateTimePicker', Value, ...keys }).ErrorMessage).toBe(message);
  });

  it.each([
    ['InputText', true],
    ['Signature', true],
    ['PictureArea', false],
    ['Table', false],
  ] as const)('a mandatory %s without a value is broken: %s', (FieldType, broken) => {
    expect(judge({ FieldType, Mandatory: true })).toMatchObject({
      IsBroken: broken,
      ErrorMessage: '',
    });
  });
});
