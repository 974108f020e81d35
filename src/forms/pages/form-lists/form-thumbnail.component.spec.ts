import { TestBed } from '@angular/core/testing';
import { KolvaneFormEntity } from '@/forms/model/kolvane-form.entity';
import { provideTestApp } from '@/testing/test-app';
import { FormThumbnailComponent } from './form-thumbnail.component';

describe('a form in a list', () => {
  it.each([
    ['2026-01-31T10:00:00Z', '1/31/26'],
    ['/Date(1769853600000)/', '1/31/26'],
    ['soon', ''],
  ])('is drawn with the date %j, which the app may have stored long ago', (reportDate, shown) => {
    provideTestApp();
    const fixture = TestBed.createComponent(FormThumbnailComponent);
    fixture.componentRef.setInput('form', Object.assign(new KolvaneFormEntity(), { reportDate }));
    fixture.detectChanges();
    const element = fixture.nativeElement as HTMLElement;
    const text = element.querySelector('.state:last-child span:last-child')!.textContent;
    expect(text.split(',')[0]).toBe(shown);
  });
});
