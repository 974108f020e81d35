import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Platform } from './bridge.ts';
import { PluginError, toPath } from './outside.ts';
import type { Plugins } from './plugins.ts';

interface Entry {
  key: string;
  value: string;
  type: 'string' | 'base64File';
  contentType?: string;
  fileName?: string;
}

/** An answer of this length and more goes to a file. */
const LONGEST_TEXT = 200_000;
/** What an iPhone hands over where it finds no JSON: the system's own sentence. */
const NO_JSON = 'The data couldn’t be read because it isn’t in the correct format.';

/** The plugins that talk to servers for the page, each in its own way. */
export function httpPlugins(platform: Platform, folder: string): Plugins {
  const isAndroid = platform === 'android';
  return {
    /** Takes over what the page sends, files too: they cross the bridge as text. */
    CapacitorHttp: {
      request: async ({ url, method, headers, data, dataType }) => {
        const body = dataType === 'formData' ? writeForm(data, headers) : toText(data);
        const answer = await fetch(url, { method, headers, body });
        const text = await answer.text();
        const isJson = /application\/json/.test(answer.headers.get('content-type') ?? '');
        return {
          url,
          status: answer.status,
          headers: Object.fromEntries(
            [...answer.headers].map(([name, value]) => [isAndroid ? asWritten(name) : name, value]),
          ),
          data: isJson ? readJson(text, isAndroid ? text : NO_JSON) : text,
          ...(isAndroid && !answer.ok && { error: true }),
        };
      },
    },
    ...(isAndroid && { ServerCalls: serverCalls(folder) }),
    FileTransfer: {
      downloadFile: async ({ url, path }) => {
        const answer = await fetch(url).catch(() => {
          throw new PluginError('Failed to connect to server.', 'OS-PLUG-FLTR-0008');
        });
        if (!answer.ok) {
          const failure = { httpStatus: answer.status, body: await answer.text() };
          throw new PluginError(answer.statusText, 'OS-PLUG-FLTR-0010', failure);
        }
        writeFileSync(toPath(path), Buffer.from(await answer.arrayBuffer()));
        return { path };
      },
    },
  };
}

/** The app's own part. */
function serverCalls(folder: string): Plugins[string] {
  let answers = 0;
  return {
    post: async ({ url, headers, body }) => {
      const answer = await fetch(url, { method: 'POST', headers, body });
      const text = await answer.text();
      if (text.length < LONGEST_TEXT) return { status: answer.status, text };
      const file = join(folder, `answer${++answers}.json`);
      writeFileSync(file, text);
      return { status: answer.status, file: `file://${file}` };
    },
  };
}

/** An iPhone hands over small letters only. */
function asWritten(header: string): string {
  return header.replace(/\b[a-z]/g, (letter) => letter.toUpperCase());
}

function readJson(text: string, otherwise: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return otherwise;
  }
}

function toText(data: unknown): string | undefined {
  return data === undefined || typeof data === 'string' ? data : JSON.stringify(data);
}

/** In the words of the content type that the page has chosen. */
function writeForm(entries: Entry[], headers: Record<string, string>): Buffer<ArrayBuffer> {
  const [, boundary] = /boundary=([^;]+)/.exec(new Headers(headers).get('content-type') ?? '')!;
  const parts = entries.flatMap(({ key, value, type, contentType, fileName }) => {
    const isFile = type === 'base64File';
    const name = `name="${key}"${isFile ? `; filename="${fileName}"` : ''}`;
    const kind = isFile
      ? `Content-Type: ${contentType}\r\nContent-Transfer-Encoding: binary\r\n`
      : '';
    return [
      `--${boundary}\r\nContent-Disposition: form-data; ${name}\r\n${kind}\r\n`,
      Buffer.from(value, isFile ? 'base64' : 'utf8'),
      '\r\n',
    ].map((part) => Buffer.from(part));
  });
  return Buffer.concat([...parts, Buffer.from(`--${boundary}--\r\n`)]);
}
