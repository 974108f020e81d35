import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';
import { provideTranslateService } from '@ngx-translate/core';
import { RequiredIfDirective } from '../directives/required-if.directive';
import { AccordionComponent } from './accordion.component';
import { OxaCheckboxComponent } from './oxa-checkbox.component';
import { OxaInputItemComponent } from './oxa-input-item.component';

@Component({
  imports: [
    AccordionComponent,
    FormsModule,
    OxaCheckboxComponent,
    OxaInputItemComponent,
    RequiredIfDirective,
  ],
  template: `
    <accordion title="Pumps" [(collapsed)]="collapsed">Bilge pump</accordion>
    <oxa-checkbox label="Bilge <pump>" searchText="PUMP" [(checked)]="checked" />
    <oxa-input-item label="Name" [(value)]="name" />
    <input #job="ngModel" [requiredIf]="isNameMandatory()" [(ngModel)]="jobName" />
    <output>{{ job.hasError('requiredIf') }}</output>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Page {
  readonly collapsed = signal(true);
  readonly checked = signal(false);
  readonly name = signal('');
  readonly isNameMandatory = signal(false);
  readonly jobName = signal<unknown>('');
}

beforeEach(() => TestBed.configureTestingModule({ providers: [provideTranslateService()] }));

it('binds the small controls both ways', async () => {
  const fixture = TestBed.createComponent(Page);
  await fixture.whenStable();
  const { componentInstance: page, nativeElement } = fixture;
  const find = (selector: string) =>
    (nativeElement as HTMLElement).querySelector<HTMLElement>(selector)!;

  expect(find('.room').inert).toBe(true);
  find('accordion button').click();
  await fixture.whenStable();
  expect([page.collapsed(), find('.room').inert]).toEqual([false, false]);

  expect(find('.search-highlight').textContent).toBe('pump');
  const box = find('[role=checkbox]');
  expect([box.textContent.trim(), box.ariaChecked]).toEqual(['Bilge <pump>', 'false']);
  box.click();
  find('ion-input').dispatchEvent(new CustomEvent('ionInput', { detail: { value: 'P1' } }));
  await fixture.whenStable();
  expect([page.checked(), box.ariaChecked, page.name()]).toEqual([true, 'true', 'P1']);
});

it('requires an input only while the condition holds, also when only that changes', async () => {
  const fixture = TestBed.createComponent(Page);
  const { componentInstance: page } = fixture;
  const isMissing = async (value: unknown) => {
    page.jobName.set(value);
    await fixture.whenStable();
    return (fixture.nativeElement as HTMLElement).querySelector('output')?.textContent;
  };
  expect(await isMissing('')).toBe('false');
  page.isNameMandatory.set(true);
  for (const empty of ['', 0, [], null]) expect(await isMissing(empty)).toBe('true');
  expect(await isMissing(' ')).toBe('false');
});
