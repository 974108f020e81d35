import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormsModule, NgModel } from '@angular/forms';
import { By } from '@angular/platform-browser';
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
    <oxa-checkbox label="Bilge pump" searchText="pump" [(checked)]="checked" />
    <oxa-input-item label="Name" [(value)]="name" />
    <input name="job" [requiredIf]="isNameMandatory()" [(ngModel)]="jobName" />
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
  const change = (type: string, detail: object) => new CustomEvent(type, { detail });
  find('ion-checkbox').dispatchEvent(change('ionChange', { checked: true }));
  find('ion-input').dispatchEvent(change('ionInput', { value: 'P1' }));
  expect([page.checked(), page.name()]).toEqual([true, 'P1']);
});

it('requires an input only while the condition holds, also when only that changes', async () => {
  const fixture = TestBed.createComponent(Page);
  const { componentInstance: page } = fixture;
  const errorFor = async (value: unknown) => {
    page.jobName.set(value);
    await fixture.whenStable();
    return fixture.debugElement.query(By.directive(NgModel)).injector.get(NgModel).errors;
  };
  expect(await errorFor('')).toBeNull();
  page.isNameMandatory.set(true);
  const missing = { requiredIf: { condition: true } };
  for (const empty of ['', 0, [], null]) expect(await errorFor(empty)).toEqual(missing);
  expect(await errorFor(' ')).toBeNull();
});
