import { randomUUID } from 'node:crypto';
import { pdf } from '../data/pdf.ts';
import type { ServerRecord } from '../records.ts';
import { type Call, FileAnswer, Refusal, type Route, unitOf } from '../router.ts';
import { field, text } from '../values.ts';

/** An empty document; its file follows in a request of its own. */
function create(call: Call): ServerRecord {
  const { documents } = call.installation;
  const documentNo = text(call.body, 'documentNo') || `A${documents.size + 1}`;
  return documents.put({
    guid: randomUUID(),
    unitGuid: unitOf(call).guid,
    deleted: false,
    documentNo,
    description: text(call.body, 'description'),
    type: text(call.body, 'type') || 'File',
    documentGroupNo: field(call.body, 'documentGroupNo') ?? null,
    canConvertToPdf: false,
    fileName: text(call.body, 'description'),
  });
}

async function receiveFile(call: Call): Promise<ServerRecord> {
  const documentNo = call.params['documentNo'];
  const document = call.installation.documents.find((each) => each['documentNo'] === documentNo);
  if (!document) {
    throw new Refusal(400, `There is no document ${documentNo}.`);
  }
  if (!(call.body instanceof File)) {
    throw new Refusal(400, 'The file is missing.');
  }
  call.installation.files.set(documentNo, {
    bytes: await call.body.bytes(),
    contentType: call.body.type,
  });
  return document;
}

/** Sample documents have no file of their own: they are one page with their number. */
function sendFile({ installation, params }: Call): FileAnswer {
  const file = installation.files.get(params['documentNo']);
  return file
    ? new FileAnswer(file.bytes, file.contentType)
    : new FileAnswer(pdf(`Document ${params['documentNo']}`), 'application/pdf');
}

function filesOf(controller: string): Route[] {
  return [
    { method: 'POST', path: controller, handle: create },
    { method: 'POST', path: `${controller}/:documentNo/file`, handle: receiveFile },
    { method: 'GET', path: `${controller}/:documentNo/file`, handle: sendFile },
    { method: 'GET', path: `${controller}/:documentNo/pdf`, handle: sendFile },
  ];
}

export const documentRoutes: Route[] = [
  ...filesOf('Documents'),
  ...filesOf('FormDocuments'),
  ...filesOf('FormsSignature'),
  { method: 'GET', path: 'Jobs/:jobNo/documents/:documentNo/file', handle: sendFile },
  { method: 'GET', path: 'Jobs/:jobNo/documents/:documentNo/pdf', handle: sendFile },
  {
    method: 'GET',
    path: 'ManagementSystemBrowser/:system/:unitNo/:documentNo/pdf',
    handle: sendFile,
  },
];
