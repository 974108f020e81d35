import { castObject } from '@/tools/object-creator';
import { compressString, decompressString } from '@/tools/compression-helper';
import { getDate, toDateText } from '@/tools/date-helpers';
import { isNullOrEmpty } from '@/tools/values';
import { KolvaneFormEntity } from './kolvane-form.entity';
import { KolvaneFormResponseEntity } from './kolvane-form-response.entity';
import { withoutLostNumbers } from './kolvane-form-object';

/** The form as the server takes it: its content packed, its date in the server's writing. */
export function prepareForSubmitting(form: KolvaneFormEntity): KolvaneFormEntity {
  const { formJSON, reportDate } = form;
  return Object.assign(new KolvaneFormEntity(), form, {
    formJSONbase64String: compressString(withoutLostNumbers(formJSON)),
    formJSON: '',
    reportDate: isNullOrEmpty(reportDate) ? null : `/Date(${getDate(reportDate).valueOf()})/`,
  });
}

/** The content of a form that the server sent; fails where that is damaged. */
export function unpackContent({ formJSONbase64String }: KolvaneFormEntity): string | null {
  const formJSON = decompressString(formJSONbase64String) || null;
  if (formJSON) JSON.parse(formJSON);
  return formJSON;
}

/** A form of the server's that the device does not hold yet, ready to be stored. */
export function FormFromKolvane(received: KolvaneFormEntity): KolvaneFormEntity {
  return Object.assign(castObject(KolvaneFormEntity, received), {
    formJSON: unpackContent(received),
    createUserGuid: received.createUserGuid ? String(received.createUserGuid) : null,
    hashCode: Number(received.hashCode),
    forceSubmitted: false,
    changedOnIpad: false,
    deletedInApp: false,
    reportDate: toDateText(received.reportDate),
    submitDate: toDateText(received.reportDate),
    formtemplateUnitGuid: received.unitGuid,
  });
}

/** What others wrote on a form of the server's. */
export function readRemarks({ guid, kolvaneFormResponseList }: KolvaneFormEntity) {
  const remarks = (kolvaneFormResponseList ?? []).filter((remark) => remark?.guid);
  return remarks.map((remark) =>
    Object.assign(new KolvaneFormResponseEntity(), remark, {
      kolvaneFormGuid: guid,
      createDate: toDateText(remark.createDate),
    }),
  );
}
