import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { extname, join } from 'node:path';
import { photo } from '../../sandbox/data/photo.ts';
import type { Plugins } from './plugins.ts';

/** What the user and other apps on the phone do, behind the plugins that call them. */
export class Outside {
  /** What came out of the printer. */
  readonly printed: Buffer[] = [];
  /** What other apps were asked to show: the kind of file, and its content. */
  readonly viewed: [type: string, content: Buffer][] = [];

  plugins(folder: string): Plugins {
    const cache = join(folder, 'cache');
    mkdirSync(cache, { recursive: true });
    let taken = 0;

    return {
      Camera: {
        takePhoto: () => {
          const uri = join(cache, `photo${++taken}.jpg`);
          writeFileSync(uri, photo);
          return { type: 0, uri, saved: false };
        },
      },
      FileOpener: {
        open: ({ filePath, contentType }) => {
          const file = toPath(filePath);
          if (!existsSync(file)) throw new PluginError('File not found', '9');
          this.viewed.push([contentType ?? extname(file), readFileSync(file)]);
        },
      },
      Printer: {
        printBase64: ({ data, mimeType }) => {
          if (!data || !mimeType) throw new PluginError('data and mimeType are required');
          this.printed.push(Buffer.from(data, 'base64'));
        },
      },
    };
  }
}

/** A plugin rejects a call. */
export class PluginError extends Error {
  readonly code?: string;
  readonly data?: object;

  constructor(message: string, code?: string, data?: object) {
    super(message);
    Object.assign(this, { code, data });
  }
}

export const toPath = (address: string) => address.replace(/^file:\/\//, '');
