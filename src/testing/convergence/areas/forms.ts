import { TestBed } from '@angular/core/testing';
import { FormService } from '@/forms/services/form.service';
import { decideForm } from '../../../../sandbox/forms.ts';
import { query } from '../../test-database';
import { OpenForm } from '../../test-forms';
import { DAMAGED_FORM } from '../office-work';
import { pick, succeeds, type Area, type World } from '../world';

const findOfficeForm = (world: World) =>
  pick(
    world,
    world.sandbox.state.forms.all(({ archived }) => !archived),
  );

/** The lists show nobody else's. */
const IS_LISTED = `ifnull(deletedInApp, 0) = 0
  AND createUserGuid = (SELECT guid FROM user WHERE loggedIn = 1)`;

export const forms: Area = {
  user: [
    async ({ ledger }) => {
      const Place = ledger.nextText();
      const make = async () => {
        const form = await OpenForm.make('F-10');
        await form.fill({ Place }).sign('Responsible', `signature ${Place}`).submit();
      };
      if (!(await succeeds(make()))) return undefined;
      ledger.add(Place);
      return `form with "${Place}"`;
    },
    async (world) => {
      const places = await query<{ guid: string; no: string }>(
        `SELECT place.guid, formTemplateNo AS no FROM jobFormTemplate place JOIN formTemplate template
          ON template.guid = guidForReferencedObject AND template.unitGuid = place.unitGuid
          WHERE formGuid IS NULL ORDER BY place.guid`,
      );
      if (places.length === 0) return undefined;
      const { guid, no } = pick(world, places);
      const form = await OpenForm.make(no, guid);
      const field = form.formObject.Fields.find(({ FieldType }) => /^Text/.test(String(FieldType)));
      const text = world.ledger.nextText();
      if (field) form.fill({ [field.FieldName!]: text });
      await (world.draw(2) ? form.submit() : form.save());
      if (field) world.ledger.add(text);
      return `form ${no} of a job with "${text}"`;
    },
    async (world) => {
      const found = await query<{ guid: string }>(
        `SELECT guid FROM kolvaneForm WHERE ${IS_LISTED}
          AND (status IN ('Open', 'Rejected') OR status = 'AwaitingApproval' AND forceSubmitted = 1)
          AND formJSON LIKE '%"Place"%' ORDER BY kolvaneFormNo, formJSON`,
      );
      if (found.length === 0) return undefined;
      const { guid } = pick(world, found);
      const service = TestBed.inject(FormService);
      const form = (await service.getForm({ guid }))!;
      if (form.status !== 'Open') await service.ReopenForm(form);
      const open = await OpenForm.open(guid);
      const [before, Place] = [String(open.field('Place').Value), world.ledger.nextText()];
      await open.fill({ Place }).submit();
      world.ledger.book('', [before], [Place]);
      return `form ${form.kolvaneFormNo} has "${Place}" in place of "${before}"`;
    },
    async (world) => {
      // Few are deleted: the others are there to be worked on.
      if (world.draw(3)) return undefined;
      const found = await query<{ guid: string }>(
        `SELECT guid FROM kolvaneForm WHERE ${IS_LISTED} ORDER BY kolvaneFormNo`,
      );
      const service = TestBed.inject(FormService);
      const form = found.length > 0 && (await service.getForm(pick(world, found)));
      if (!form) return undefined;
      const place = /"Value":"(text \d+\.)"/.exec(form.formJSON ?? '')?.[1];
      await service.MarkFormDelete(form);
      if (place) world.ledger.giveUp([place]);
      return `form ${form.kolvaneFormNo ?? place} deleted`;
    },
  ],
  office: [
    async (world) => {
      const form = findOfficeForm(world);
      if (!form) return undefined;
      const status = pick(world, ['Approved', 'Rejected'] as const);
      decideForm(world.sandbox.state, form.kolvaneFormNo, { status, remark: 'seen' });
      return `office: form ${form.kolvaneFormNo} ${status}`;
    },
    async (world) => {
      const { forms } = world.sandbox.state;
      const form = findOfficeForm(world);
      if (!form) return undefined;
      const { guid, kolvaneFormNo, formJSONbase64String } = form;
      const put = (content: string) => {
        const { hashCode } = forms.get(guid)!;
        forms.change(guid, { formJSONbase64String: content, hashCode: hashCode + 1 });
      };
      put(DAMAGED_FORM);
      world.repairs.push(() => {
        if (forms.get(guid)?.formJSONbase64String === DAMAGED_FORM) put(formJSONbase64String);
      });
      return `form ${kolvaneFormNo} comes damaged`;
    },
  ],
};
