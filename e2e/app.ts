import { mkdirSync } from 'node:fs';
import { chromium, type Browser, type BrowserContext, type Page } from 'playwright-core';
import { startSandbox } from '../sandbox/server.ts';
import { findOrInstallChromium } from '../scripts/chromium.ts';
import { serveFolder } from './static-server.ts';

export const sizes = {
  tablet: { viewport: { width: 1180, height: 820 }, isMobile: false, hasTouch: true },
  phone: { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true },
} as const;
export type Size = keyof typeof sizes;

type Sandbox = Awaited<ReturnType<typeof startSandbox>>;

/** The production build in a real browser, with an installation of its own to talk to. */
export class RunningApp {
  readonly sandbox: Sandbox;
  readonly url: string;
  private readonly browser: Browser;
  private readonly stopServer: () => void;

  private constructor(sandbox: Sandbox, url: string, browser: Browser, stopServer: () => void) {
    this.sandbox = sandbox;
    this.url = url;
    this.browser = browser;
    this.stopServer = stopServer;
  }

  static async start(options: Partial<Parameters<typeof startSandbox>[0]> = {}) {
    const server = await serveFolder('dist');
    const browser = await chromium.launch({
      executablePath: process.env.CHROMIUM ?? findOrInstallChromium(),
    });
    const sandbox = await startSandbox({ port: 0, ...options });
    return new RunningApp(sandbox, server.url, browser, server.close);
  }

  /** A device of its own: nothing stored, nobody logged in. */
  async newDevice(size: Size): Promise<{ context: BrowserContext; page: Page; errors: string[] }> {
    const userAgent =
      size === 'phone'
        ? 'Mozilla/5.0 (Linux; Android 15; Phone) AppleWebKit/537.36 Chrome/150.0 Mobile Safari/537.36'
        : undefined;
    const context = await this.browser.newContext({
      ...sizes[size],
      userAgent,
      locale: 'en-GB',
      reducedMotion: 'reduce',
    });
    const page = await context.newPage();
    const errors: string[] = [];
    page.on('pageerror', (error) => errors.push(String(error)));
    await page.goto(this.url);
    return { context, page, errors };
  }

  async stop(): Promise<void> {
    await this.browser.close();
    this.stopServer();
    await this.sandbox.close();
  }
}

/** Keeps a picture of the screen under test-results/. */
export async function picture(page: Page, name: string): Promise<void> {
  mkdirSync('test-results', { recursive: true });
  await page.screenshot({ path: `test-results/${name}.png` });
}
