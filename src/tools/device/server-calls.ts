import { Capacitor, CapacitorHttp, registerPlugin } from '@capacitor/core';
import { Subject } from 'rxjs';
import { newGuid } from '../guid';
import { InOrder } from '../in-order';
import { removeFile } from './files';

interface ServerAnswer {
  status: number;
  /** Read as JSON; the plain text where it is none. */
  body: unknown;
  isJson: boolean;
}

interface ServerCallsPlugin {
  /** Tells from time to time that a piece of an answer has come. */
  addListener(event: 'answering', listener: () => void): Promise<unknown>;
  stop(call: { id: string }): Promise<void>;
  post(call: {
    id: string;
    url: string;
    headers: Record<string, string>;
    body: string;
  }): Promise<{ status: number; text?: string; file?: string }>;
}

/** Our own part of the Android app: see native/android. */
const serverCalls = registerPlugin<ServerCallsPlugin>('ServerCalls');

/** A piece of an answer has come. An iPhone hands over whole answers only. */
export const answering = new Subject<void>();
let isListening = false;

/** Long answers may come together, but memory need not hold the texts of several beside what is read from them. */
const inOrder = new InOrder();

/**
 * Sends a text and reads the answer once. On a device the system sends it, since the installation answers
 * no page of another origin. Workaround (@capacitor/core 8.6): its `fetch` turns each answer into objects and texts
 * several times. Without this, long ones take more time and memory.
 */
export async function postText(
  url: string,
  headers: Record<string, string>,
  body: string,
  nobodyWaits?: AbortSignal,
): Promise<ServerAnswer> {
  if (!Capacitor.isNativePlatform()) {
    const answer = await fetch(url, { method: 'POST', headers, body, signal: nobodyWaits });
    return { status: answer.status, ...parse(await readPieces(answer)) };
  }
  if (Capacitor.isPluginAvailable('ServerCalls')) {
    if (!isListening) void serverCalls.addListener('answering', () => answering.next());
    isListening = true;
    const id = newGuid();
    // What still waits to go out would reach the server later, when it may have been sent again.
    const stop = () => void serverCalls.stop({ id });
    nobodyWaits?.addEventListener('abort', stop);
    const { status, text, file } = await serverCalls
      .post({ id, url, headers, body })
      .finally(() => nobodyWaits?.removeEventListener('abort', stop));
    return { status, ...(file ? await inOrder.run(() => readAnswer(file)) : parse(text ?? '')) };
  }
  const answer = await CapacitorHttp.request({ url, method: 'POST', headers, data: body });
  // Android leaves their names as the server writes them.
  const find = (header: string) =>
    Object.entries(answer.headers).find(([name]) => name.toLowerCase() === header)?.[1] ?? '';
  // Workaround (@capacitor/ios 8.6): it makes a sentence of an empty answer. Without this, that counts as the server's.
  const isEmpty = answer.data === '' || find('content-length') === '0';
  if (isEmpty) return { status: answer.status, ...parse('') };
  const isJson = find('content-type').includes('json');
  return { status: answer.status, body: answer.data as unknown, isJson };
}

async function readPieces({ body }: Response): Promise<string> {
  const followed = new TransformStream<Uint8Array, Uint8Array>({
    transform: (piece, answer) => {
      answering.next();
      answer.enqueue(piece);
    },
  });
  return body ? new Response(body.pipeThrough(followed)).text() : '';
}

async function readAnswer(file: string) {
  try {
    return parse(await (await fetch(Capacitor.convertFileSrc(file))).text());
  } finally {
    removeFile(file).catch(() => undefined);
  }
}

function parse(text: string): Pick<ServerAnswer, 'body' | 'isJson'> {
  if (text === '') return { body: null, isJson: true };
  try {
    return { body: JSON.parse(text) as unknown, isJson: true };
  } catch {
    return { body: text, isJson: false };
  }
}
