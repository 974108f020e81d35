import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { createTestApp } from '@/testing/test-app';
import { startOfToday } from '@/tools/date-helpers';
import { DayInputComponent } from './day-input.component';
import { NumberInputComponent } from './number-input.component';
import { ReadingEntryComponent } from './reading-entry.component';

it('dates a reading on the day on which it is typed, unless the user has picked another', async () => {
  await createTestApp();
  const fixture = TestBed.createComponent(ReadingEntryComponent);
  const opened = { heading: '', label: '', remark: '', value: '', valueDate: '2026-06-01' };
  for (const [name, value] of Object.entries(opened)) fixture.componentRef.setInput(name, value);
  await fixture.whenStable();
  const find = <T>(type: new () => T): T =>
    fixture.debugElement.query(By.directive(type)).componentInstance as T;
  const day = fixture.componentInstance.valueDate;

  find(NumberInputComponent).value.set('4');
  expect(day()).toBe(startOfToday());
  find(DayInputComponent).day.set('2026-06-02');
  find(NumberInputComponent).value.set('');
  find(NumberInputComponent).value.set('5');
  expect(day()).toBe('2026-06-02');
});
