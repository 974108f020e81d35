import { getNewDateToday } from '@/tools/date-helpers';
import { DocumentLinkBaseEntity } from './document-link-base.entity';

/** The document that the server makes for a picture, before it takes the file. It gives it a number. */
export function describeNewDocument(prefix: string): DocumentLinkBaseEntity {
  return Object.assign(new DocumentLinkBaseEntity(), {
    documentNo: '',
    description: `${prefix}${getNewDateToday().format('YYYY/MM/DD-HH:mm:ss')}.jpg`,
    type: 'File',
  });
}
