import { TestBed } from '@angular/core/testing';
import { ModalController } from '@ionic/angular';
import { DateTimePickerComponent } from './date-time-picker.component';

it.each([
  { value: '2024-05-01T14:30:45Z', picked: undefined, answer: undefined },
  { value: '2024-05-01T14:30:45Z', picked: '2024-05-02T14:30:00', answer: '2024-05-02T14:30:45Z' },
  { value: '2024-05-01T14:30:45Z', picked: '2024-05-01T14:31:00', answer: '2024-05-01T14:31:00Z' },
  { value: '1969-07-20T00:00:00Z', picked: undefined, answer: undefined },
])('a date of $value, picked $picked, becomes $answer', ({ value, picked, answer }) => {
  const dismiss = vi.fn();
  TestBed.configureTestingModule({
    providers: [{ provide: ModalController, useValue: { dismiss } }],
  }).overrideTemplate(DateTimePickerComponent, '');
  const { componentRef, componentInstance: picker } =
    TestBed.createComponent(DateTimePickerComponent);
  componentRef.setInput('value', value);
  componentRef.setInput('withTime', true);
  expect(picker['minDate']() <= value).toBe(true);
  picker['onChange'](picked);
  void picker['confirm']();
  expect(dismiss.mock.lastCall).toEqual(answer ? [{ date: answer }] : []);
});
