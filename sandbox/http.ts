import type { IncomingMessage, ServerResponse } from 'node:http';
import { gzipSync } from 'node:zlib';
import type { Link } from './link.ts';
import { FileAnswer, Refusal } from './router.ts';

export const CORS = {
  'access-control-allow-origin': '*',
  'access-control-allow-methods': 'GET, POST, PUT, DELETE, OPTIONS',
  'access-control-allow-headers': 'content-type, Authorization, x-ClientID, Custom-Header',
  'access-control-max-age': '600',
};

/** A file comes as a `File`, everything else as JSON. */
export async function readBody(request: IncomingMessage): Promise<unknown> {
  const chunks: Buffer[] = [];
  for await (const chunk of request) {
    chunks.push(chunk as Buffer);
  }
  const bytes = Buffer.concat(chunks);
  const type = request.headers['content-type'] ?? '';
  if (type.startsWith('multipart/form-data')) {
    const form = await new Response(bytes, { headers: { 'content-type': type } }).formData();
    return [...form.values()].find((value) => value instanceof File);
  }
  if (bytes.length === 0) {
    return undefined;
  }
  try {
    return JSON.parse(bytes.toString('utf8'));
  } catch {
    throw new Refusal(400, 'The body is no JSON.');
  }
}

type Replacer = (key: string, value: unknown) => unknown;

export function send(
  response: ServerResponse,
  status: number,
  answer: unknown,
  replacer?: Replacer,
  link?: Link,
): Promise<void> | void {
  if (answer === undefined) {
    response.writeHead(status, { ...CORS, 'content-length': '0' }).end();
    return;
  }
  const isFile = answer instanceof FileAnswer;
  const contentType = isFile ? answer.contentType : 'application/json; charset=utf-8';
  const content = isFile ? answer.bytes : JSON.stringify(answer, replacer);
  const headers = { ...CORS, 'content-type': contentType };
  if (link) {
    response.writeHead(status, { ...headers, 'content-encoding': 'gzip' });
    return link.answer(response, gzipSync(content));
  }
  response.writeHead(status, headers);
  response.end(content);
}
