import { TestBed } from '@angular/core/testing';
import type { Installation } from '../../../sandbox/installation.ts';
import { FormService } from '@/forms/services/form.service';
import { OverviewFilterType } from '@/shared/model/types';
import { decompressString } from '@/tools/compression-helper';
import { OpenForm } from '../test-forms';
import type { Work } from '../works';

/** Of the sample data: the office has rejected the one, and nobody needs the other. */
const REJECTED = 'F-11-0002';
const NEEDLESS = 'F-10-0001';

/** New forms, one of them signed, a rejected one that is mended, and one that is deleted. */
export const forms: Work = {
  async doOffline(state) {
    const service = TestBed.inject(FormService);
    const findGuid = (formNo: string) =>
      state.forms.find(({ kolvaneFormNo }) => kolvaneFormNo === formNo)!.guid;

    const permit = await OpenForm.make('F-10');
    permit.takePicture('Site', 'bulkhead');
    await permit.fill({ Place: 'Engine room' }).sign('Responsible', 'the chief').submit();

    const inspection = await OpenForm.make('F-30');
    inspection.takePicture('Pictures', 'flange');
    await inspection.save();

    const check = await OpenForm.open(findGuid(REJECTED));
    await service.ReopenForm(check.form);
    await check.fill({ DraughtAft: 7.6 }).submit();

    await service.MarkFormDelete((await service.getForm({ guid: findGuid(NEEDLESS) }))!);
  },
  async correct() {
    const drafts = await TestBed.inject(FormService).getForms(OverviewFilterType.Draft);
    const inspection = await OpenForm.open(drafts.guids[0]);
    inspection.takePicture('Pictures', 'new gasket');
    await inspection.submit();
  },
  describeOffice: (state) =>
    state.forms.all().map(({ guid, status, formJSONbase64String }) => {
      const { Fields } = JSON.parse(decompressString(formJSONbase64String)) as {
        Fields: OpenForm['formObject']['Fields'];
      };
      const values = Fields.map(({ FieldName, Value, Documents }) => {
        const pictures = (Documents ?? []).map((document) => readFile(state, document.Guid));
        return `${FieldName}: ${[readFile(state, Value) ?? Value, ...pictures].join(' ')}`;
      });
      return [guid, status, ...values].join(', ');
    }),
  tables: {
    kolvaneForm: 'guid, status, forceSubmitted, changedOnIpad',
    photo: 'kolvaneFormGuid, fileLocation, uploaded',
    kolvaneFormSignature: 'kolvaneFormGuid, signatureBase64, uploaded',
  },
};

/** Pictures and signatures are named by the guid of their document. */
function readFile({ documents, files }: Installation, guid: unknown): string | undefined {
  const documentNo = documents.get(String(guid))?.['documentNo'];
  return documentNo ? new TextDecoder().decode(files.get(String(documentNo))?.bytes) : undefined;
}
