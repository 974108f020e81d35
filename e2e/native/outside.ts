import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { extname, join } from 'node:path';
import { photo } from '../../sandbox/data/photo.ts';
import type { Platform } from './bridge.ts';
import type { Plugins } from './plugins.ts';

/** What the user and other apps on the phone do, behind the plugins that call them. */
export class Outside {
  /** What came out of the printer. */
  readonly printed: Buffer[] = [];
  /** What other apps were asked to show: the kind of file, and its content. */
  readonly viewed: [type: string, content: Buffer][] = [];
  /** The user takes his time before he presses the shutter. */
  isCameraOpen = false;
  /** The user has seen enough: an iPhone tells the app only then that it has shown something. */
  closeViewer: () => void = () => undefined;

  /** `pictures` is where the camera leaves them. */
  plugins(pictures: string, platform: Platform): Plugins {
    mkdirSync(pictures, { recursive: true });
    let taken = 0;

    return {
      Camera: {
        /** What lies in the phone's library may be of another kind: this makes a JPEG of it, too. */
        getPhoto: () => {
          if (this.isCameraOpen) return new Promise(() => undefined);
          const file = join(pictures, `photo${++taken}.jpg`);
          writeFileSync(file, photo);
          return { format: 'jpeg', path: `file://${file}`, webPath: '', exif: {}, saved: false };
        },
      },
      FileOpener: {
        open: ({ filePath, contentType }) => {
          const file = toPath(filePath);
          if (!existsSync(file)) throw new PluginError('File not found', '9');
          this.viewed.push([contentType ?? extname(file), readFileSync(file)]);
          if (platform === 'ios') return new Promise<void>((close) => (this.closeViewer = close));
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
