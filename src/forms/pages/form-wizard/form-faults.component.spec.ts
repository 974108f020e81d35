import { TestBed } from '@angular/core/testing';
import { provideTestApp } from '@/testing/test-app';
import { FormFaultsComponent } from './form-faults.component';

it('shows captions and messages as the texts that they are', () => {
  provideTestApp();
  const fixture = TestBed.createComponent(FormFaultsComponent);
  const texts = { name: '<b>Deck</b> & hull', message: '<img src="x">' };
  fixture.componentRef.setInput('faults', [{ ...texts, field: {}, isMissing: false }]);
  fixture.detectChanges();
  const { textContent } = fixture.nativeElement.querySelector('li') as HTMLElement;
  expect(textContent).toContain(texts.name);
  expect(textContent).toContain(texts.message);
});
