/*
 * Creates document records, takes in their files and sends files out again. The record has to come
 * first: create gives it a number, receiveFile refuses a number it cannot find and otherwise keeps
 * the bytes under it, and sendFile looks there before it falls back to sample content. Several
 * paths share these handlers, but the document group is checked only for those posted to
 * Documents.
 */
import { randomUUID } from 'node:crypto';
import { photo } from '../data/photo.ts';
import { pdf } from '../data/pdf.ts';
import type { ServerRecord } from '../records.ts';
import { type Call, FileAnswer, Refusal, type Route, unitOf } from '../router.ts';
import { field, text } from '../values.ts';

/** The office files each document under a group; a picture from a device may come without one. */
const DOCUMENT_GROUPS = ['TECH', 'SAFETY', 'PHOTO'];

/**
 * An unknown group is refused even when the rule is ignored; a missing one passes only if the flag
 * is exactly true.
 */
function checkGroup({ body }: Call) {
  const group = text(body, 'documentGroupNo');
  if (group && !DOCUMENT_GROUPS.includes(group)) {
    throw new Refusal(400, `There is no document group ${group}.`);
  }
  if (!group && field(body, 'ignoreDocumentGroupMandatoryRule') !== true) {
    throw new Refusal(400, 'The document needs a document group.');
  }
}

/** An empty document; its file follows in a request of its own. */
function create(call: Call): ServerRecord {
  const { documents } = call.installation;
  // A number from the client is kept; otherwise, with 41 documents stored, the new one becomes
  // A42.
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
  // The bytes are read before the map is changed, so a failed read keeps an earlier file. A second
  // upload replaces the first.
  call.installation.files.set(documentNo, {
    bytes: await call.body.bytes(),
    contentType: call.body.type,
  });
  return document;
}

/** Sample documents have no file of their own: they are one page with their number, or a picture. */
function sendFile({ installation, params }: Call): FileAnswer {
  const { documentNo } = params;
  // An uploaded file goes first, also where the number belongs to a sample picture.
  const file = installation.files.get(documentNo);
  if (file) return new FileAnswer(file.bytes, file.contentType);
  return installation.photos.has(documentNo)
    ? new FileAnswer(photo, 'image/jpeg')
    : new FileAnswer(pdf(`Document ${documentNo}`), 'application/pdf');
}

function createForJob(call: Call): ServerRecord {
  checkGroup(call);
  return create(call);
}

function filesOf(controller: string): Route[] {
  return [
    { method: 'POST', path: `${controller}/:documentNo/file`, handle: receiveFile },
    { method: 'GET', path: `${controller}/:documentNo/file`, handle: sendFile },
    { method: 'GET', path: `${controller}/:documentNo/pdf`, handle: sendFile },
  ];
}

/**
 * sendFile reads only the document number, so it can serve any path with a :documentNo segment,
 * whatever else the path holds.
 */
export const documentRoutes: Route[] = [
  { method: 'POST', path: 'Documents', handle: createForJob },
  { method: 'POST', path: 'FormDocuments', handle: create },
  { method: 'POST', path: 'FormsSignature', handle: create },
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
