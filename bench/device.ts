import type { Browser, CDPSession, Page } from 'playwright-core';
import { type Sandbox, startSandbox } from '../sandbox/server.ts';

interface RowsWatched {
  frames: number;
  withEmptyRow: number;
}

/** Pixels a second: as fast as a thumb can swipe. */
const SCROLL_SPEED = 8_000;
const SCROLL_SECONDS = 8;

export interface Size {
  components: number;
  items: number;
  jobs: number;
  /** Filled in before: the server tells of them in each run. */
  forms: number;
}

/** The app in a page of its own, connected to an installation with so much data. */
export class Device {
  readonly page: Page;
  private readonly tools: CDPSession;
  private readonly sandbox: Sandbox;

  private constructor(page: Page, tools: CDPSession, sandbox: Sandbox) {
    this.page = page;
    this.tools = tools;
    this.sandbox = sandbox;
  }

  static async start(browser: Browser, url: string, seed: Size): Promise<Device> {
    const sandbox = await startSandbox({ fleetManagement: false, seed });
    const context = await browser.newContext({ viewport: { width: 1180, height: 820 } });
    const page = await context.newPage();
    const tools = await context.newCDPSession(page);
    await tools.send('Performance.enable', { timeDomain: 'threadTicks' });
    const device = new Device(page, tools, sandbox);
    await page.goto(url);
    const [{ login, password }] = sandbox.state.accounts;
    await device.call('connect', sandbox.url, login, password);
    return device;
  }

  /** Has the page do one of its measurements. */
  async call<Answer = void>(name: string, ...parameters: unknown[]): Promise<Answer> {
    await this.page.waitForFunction('window.bench');
    return this.page.evaluate(
      ([name, parameters]) => {
        const { bench } = window as unknown as {
          bench: Record<string, (...values: unknown[]) => Answer>;
        };
        return bench[name](...parameters);
      },
      [name, parameters] as const,
    );
  }

  /** With the seconds that the page itself works: waiting for a frame or for the server does not count. */
  async measure<Answer>(name: string, ...parameters: unknown[]) {
    const before = await this.workDone();
    const answer = await this.call<Answer>(name, ...parameters);
    return { answer, seconds: (await this.workDone()) - before };
  }

  async seconds(name: string, ...parameters: unknown[]): Promise<number> {
    return (await this.measure(name, ...parameters)).seconds;
  }

  /** Until the database has come to rest and its image is saved. */
  rest() {
    return this.page.waitForTimeout(1500);
  }

  /** Seconds until the user sees the job lists. */
  async restart(): Promise<number> {
    await this.page.reload();
    await this.page.locator('job-list-overview ion-badge').first().waitFor();
    return (await this.page.evaluate(() => performance.now())) / 1000;
  }

  /** Scrolls fast through all jobs while the page watches its rows. */
  async scrollLongList() {
    await this.call('openLongList');
    const { x, y, width, height } = (await this.page.locator('job-list .scroller').boundingBox())!;
    const watched = this.call<RowsWatched>('watchRows', SCROLL_SECONDS);
    await this.tools.send('Input.synthesizeScrollGesture', {
      x: x + width / 2,
      y: y + height / 2,
      yDistance: -SCROLL_SPEED * SCROLL_SECONDS,
      speed: SCROLL_SPEED,
      gestureSourceType: 'mouse',
    });
    return watched;
  }

  async stop() {
    await this.page.context().close();
    await this.sandbox.close();
  }

  private async workDone(): Promise<number> {
    const { metrics } = await this.tools.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'ThreadTime')!.value;
  }
}
