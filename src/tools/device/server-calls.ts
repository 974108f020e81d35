import { Capacitor, CapacitorHttp, registerPlugin } from '@capacitor/core';
import { removeFile } from './files';

export interface ServerAnswer {
  status: number;
  /** Read as JSON; the plain text where it is none. */
  body: unknown;
  isJson: boolean;
}

interface ServerCallsPlugin {
  post(call: {
    url: string;
    headers: Record<string, string>;
    body: string;
  }): Promise<{ status: number; text?: string; file?: string }>;
}

/** Our own part of the Android app: see native/android. */
const serverCalls = registerPlugin<ServerCallsPlugin>('ServerCalls');

/**
 * Sends a text and reads the answer once. On a device the system sends it, since the installation answers
 * no page of another origin; its general way would turn each answer into objects and texts several times.
 */
export async function postText(
  url: string,
  headers: Record<string, string>,
  body: string,
): Promise<ServerAnswer> {
  if (!Capacitor.isNativePlatform()) {
    const answer = await fetch(url, { method: 'POST', headers, body });
    return { status: answer.status, ...parse(await answer.text()) };
  }
  if (Capacitor.isPluginAvailable('ServerCalls')) {
    const { status, text, file } = await serverCalls.post({ url, headers, body });
    return { status, ...parse(file ? await readAnswer(file) : (text ?? '')) };
  }
  const answer = await CapacitorHttp.request({ url, method: 'POST', headers, data: body });
  const type = answer.headers['content-type'] ?? answer.headers['Content-Type'] ?? '';
  return { status: answer.status, body: answer.data as unknown, isJson: type.includes('json') };
}

async function readAnswer(file: string): Promise<string> {
  try {
    return await (await fetch(Capacitor.convertFileSrc(file))).text();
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
