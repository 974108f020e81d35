import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Browser, type BrowserContext, type Page } from 'playwright-core';
import { type Sandbox, type SandboxOptions, startSandbox } from '../sandbox/server.ts';
import { findOrInstallChromium } from '../scripts/chromium.ts';
import type { Platform } from './native/bridge.ts';
import { Shell } from './native/shell.ts';
import { serveFolder } from './static-server.ts';

/** What a browser says of itself on such a device: it decides between one pane and two. */
const android = (device: string, kind = '') => ({
  isMobile: true,
  hasTouch: true,
  userAgent: `Mozilla/5.0 (Linux; Android 15; ${device}) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/150.0.0.0 ${kind}Safari/537.36`,
});
const apple = (system: string) => ({
  isMobile: true,
  hasTouch: true,
  userAgent: `Mozilla/5.0 (${system}) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/18.5 Mobile/15E148 Safari/604.1`,
});

const sizes = {
  tablet: { viewport: { width: 1180, height: 820 }, ...android('Tablet') },
  phone: { viewport: { width: 390, height: 844 }, ...android('Phone', 'Mobile ') },
  iPad: {
    viewport: { width: 1080, height: 810 },
    ...apple('iPad; CPU OS 18_5 like Mac OS X'),
  },
  iPhone: {
    viewport: { width: 393, height: 852 },
    ...apple('iPhone; CPU iPhone OS 18_5 like Mac OS X'),
  },
  'small phone': { viewport: { width: 320, height: 568 }, ...android('Phone', 'Mobile ') },
  'small tablet': { viewport: { width: 600, height: 960 }, ...android('Tablet') },
} as const;
export type { Sandbox };
export type Size = keyof typeof sizes;
/** Those that differ most; the others are looked at in pictures. */
export const everySize = ['tablet', 'phone'] as const satisfies Size[];

/**
 * Moving screens only cost time here; the setting holds until the page is closed. With `SLOWLY=1` they do
 * move, and their code comes late: what a journey does too early fails then each time.
 */
const slowly = Boolean(process.env.SLOWLY);
const START = slowly ? '/' : '/?ionic:animated=false&ionic:persistConfig=true';

/** A device that nobody has used, and an installation that only it talks to. */
export interface Device {
  size: Size;
  context: BrowserContext;
  page: Page;
  sandbox: Sandbox;
  /** What no part of the app has caught. */
  errors: string[];
  console: string[];
}

/** A phone on which the app is installed. */
export interface NativePhone extends Device {
  shell: Shell;
}

/** The production build in a real browser. */
export class RunningApp {
  readonly url: string;
  private readonly folder: string;
  private readonly browser: Browser;
  private readonly stopServer: () => void;
  private readonly sandboxes: Sandbox[] = [];

  private readonly phones: string[] = [];

  private constructor(url: string, folder: string, browser: Browser, stopServer: () => void) {
    this.url = url;
    this.folder = folder;
    this.browser = browser;
    this.stopServer = stopServer;
  }

  /** `video` is a file with what the camera sees; without it there is no camera. */
  static async start(
    folder = process.env.APP_FOLDER ?? 'dist',
    video?: string,
  ): Promise<RunningApp> {
    const server = await serveFolder(folder, slowly ? 800 : 0);
    const camera = [
      '--use-fake-ui-for-media-stream',
      '--use-fake-device-for-media-stream',
      `--use-file-for-fake-video-capture=${video}`,
    ];
    const browser = await chromium.launch({
      // A pretended graphics card costs more than drawing without one.
      args: ['--disable-gpu', ...(video ? camera : [])],
      executablePath: process.env.CHROMIUM ?? findOrInstallChromium(),
    });
    return new RunningApp(server.url, folder, browser, server.close);
  }

  /** With an installation of its own, or one that others use too. */
  async newDevice(size: Size, installation: SandboxOptions | Sandbox = {}): Promise<Device> {
    const sandbox = 'state' in installation ? installation : await this.install(installation);
    const context = await this.browser.newContext(lookOf(size));
    context.setDefaultTimeout(60_000);
    const page = await context.newPage();
    const heard = listen(page);
    await page.goto(this.url + START);
    return { size, context, page, sandbox, ...heard };
  }

  async newNativePhone(
    installation: SandboxOptions = {},
    platform: Platform = 'android',
  ): Promise<NativePhone> {
    const sandbox = await this.install(installation);
    const files = mkdtempSync(join(tmpdir(), 'phone-'));
    this.phones.push(files);
    const size = platform === 'ios' ? 'iPhone' : 'phone';
    const shell = new Shell(this.browser, this.folder, files, lookOf(size), START, platform);
    const page = await shell.start();
    return { size, context: shell.context, page, sandbox, shell, ...listen(page) };
  }

  private async install(options: SandboxOptions): Promise<Sandbox> {
    const sandbox = await startSandbox(options);
    this.sandboxes.push(sandbox);
    return sandbox;
  }

  async stop(): Promise<void> {
    await this.browser.close();
    this.stopServer();
    await Promise.all(this.sandboxes.map((sandbox) => sandbox.close()));
    for (const files of this.phones) rmSync(files, { recursive: true, force: true });
  }
}

function lookOf(size: Size) {
  return { ...sizes[size], locale: 'en-GB', reducedMotion: 'reduce' } as const;
}

function listen(page: Page): Pick<Device, 'errors' | 'console'> {
  const errors: string[] = [];
  const console: string[] = [];
  page.on('pageerror', (error) => errors.push(String(error)));
  page.on('console', (line) => console.push(line.text()));
  return { errors, console };
}

/** Keeps a picture of the screen under test-results/. */
export async function picture({ page, size }: Device, name: string): Promise<void> {
  mkdirSync('test-results', { recursive: true });
  await page.screenshot({ path: `test-results/${name}-${size}.png` });
}
