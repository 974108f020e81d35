/*
 * Serves form templates and forms to a device and takes back what the device fills in. Templates
 * are filtered here against what the device reports to hold, while listing and booking forms are
 * left to the forms module and searching to the shared search. Booking, searching and fetching a
 * single template depend on the unit of the log-in; the template list depends on the units named
 * in the body.
 */
import { pdf } from '../data/pdf.ts';
import { bookForm, formsForDevice } from '../forms.ts';
import { type Call, Refusal, type Route, unitOf } from '../router.ts';
import { search } from '../search.ts';
import { field, list, text } from '../values.ts';

/** Templates that the device lacks or holds in another state. */
function templatesForDevice({ installation, body }: Call) {
  // The units named in the body alone decide which templates come into question, so an empty list
  // yields no template.
  const units = new Set(list(body, 'unitGuidList'));
  // A Set compares arrays by identity, so guid, unit and hash code are joined into one JSON
  // string. A template held with hash code 5 that now has 6 gives a different string and is sent
  // again.
  const held = new Set(
    list(body, 'deviceFormTemplateList').map((each) =>
      JSON.stringify([text(each, 'guid'), text(each, 'unitGuid'), Object(each).hashCode]),
    ),
  );
  return installation.formTemplates.filter(
    ({ guid, unitGuid, hashCode }) =>
      units.has(unitGuid) && !held.has(JSON.stringify([guid, unitGuid, hashCode])),
  );
}

export const formRoutes: Route[] = [
  {
    method: 'POST',
    path: 'ActivityGroups/search',
    handle: (call) => search(call, call.installation.collection('activityGroups')),
  },
  { method: 'POST', path: 'FormTemplates/appRequest', handle: templatesForDevice },
  {
    method: 'GET',
    path: 'FormTemplates/appRequest/:guid',
    handle: (call) => {
      const unit = unitOf(call);
      // A template of another unit gets the same 404 as one that does not exist.
      const template = call.installation.formTemplates.find(
        ({ guid, unitGuid }) => guid === call.params['guid'] && unitGuid === unit.guid,
      );
      if (!template) {
        throw new Refusal(404);
      }
      return template;
    },
  },
  {
    method: 'POST',
    path: 'Forms/appRequest',
    handle: ({ installation, body }) => formsForDevice(installation, body),
  },
  {
    method: 'GET',
    path: 'Forms/appRequest/:guid',
    handle: ({ installation, params }) => {
      const form = installation.forms.get(params['guid']);
      if (!form) {
        throw new Refusal(404);
      }
      return form;
    },
  },
  {
    method: 'POST',
    path: 'Forms/appSubmit',
    right: ['Form_Update'],
    handle: (call) => bookForm(call.installation, unitOf(call).guid, call.body),
  },
  {
    method: 'POST',
    path: 'Forms/appFormPDFPreview',
    handle: ({ body }) => {
      const title = text(field(body, 'deviceFormTemplate'), 'formTemplateName');
      const page = pdf(`${title} ${text(body, 'kolvaneFormNo')}`);
      // JSON has no type for binary data, so the bytes of the PDF travel as Base64 text.
      return { document: Buffer.from(page).toString('base64') };
    },
  },
  {
    method: 'POST',
    path: 'Forms/search',
    handle: (call) => search(call, call.installation.forms, { unitGuid: unitOf(call).guid }),
  },
];
