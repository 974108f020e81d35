import type { Browser, Page } from 'playwright-core';
import { type Sandbox, startSandbox } from '../sandbox/server.ts';

interface RowsWatched {
  frames: number;
  withEmptyRow: number;
}

/** Words in the names of the sample data: one for each round. */
export const SEARCHED = ['pump', 'valve', 'motor', 'fan', 'filter'];

interface Measured<Answer> {
  answer: Answer;
  seconds: number;
}

/** Pixels a second: as fast as a thumb can swipe. */
const SCROLL_SPEED = 8_000;
const SCROLL_SECONDS = 8;

export interface Size {
  components: number;
  items: number;
  jobs: number;
  counters: number;
  /** Filled in before: the server tells of them in each run. */
  forms: number;
}

/** With all the data, a tenth and a hundredth of it. */
export type Devices = Record<'large' | 'tenth' | 'small', Device>;

/** The app in a page of its own, connected to an installation with so much data. */
export class Device {
  readonly page: Page;
  readonly sandbox: Sandbox;

  private constructor(page: Page, sandbox: Sandbox) {
    this.page = page;
    this.sandbox = sandbox;
  }

  static async start(browser: Browser, url: string, seed: Size): Promise<Device> {
    const sandbox = await startSandbox({ fleetManagement: false, seed });
    const context = await browser.newContext({ viewport: { width: 1180, height: 820 } });
    const page = await context.newPage();
    await page.goto(url);
    const device = await Device.connect(page, sandbox);
    // The first run fetches the answers that the later ones read from memory.
    await device.firstRun();
    return device;
  }

  /** The page asks this installation from now on. */
  static async connect(page: Page, sandbox: Sandbox): Promise<Device> {
    const device = new Device(page, sandbox);
    const [{ login, password }] = sandbox.state.accounts;
    await device.call('runs.connect', sandbox.url, login, password);
    return device;
  }

  /** Has the page do one of its measurements: `runs.run`, say. */
  async call<Answer = void>(name: string, ...values: unknown[]): Promise<Answer> {
    return (await this.measure<Answer>(name, values)).answer;
  }

  /** With the seconds that the clock shows; `untilSaved` adds the freeze while the image is saved. */
  async measure<Answer>(name: string, values: unknown[] = [], untilSaved = false) {
    await this.page.waitForFunction('window.bench');
    return this.page.evaluate(
      ([name, values, untilSaved]) => {
        const { bench } = window as unknown as {
          bench(name: string, values: unknown[], untilSaved: boolean): Promise<Measured<Answer>>;
        };
        return bench(name, values, untilSaved);
      },
      [name, values, untilSaved] as const,
    );
  }

  async seconds(name: string, ...values: unknown[]): Promise<number> {
    return (await this.measure(name, values)).seconds;
  }

  /** Until the database has come to rest and its image is saved. */
  rest() {
    return this.page.waitForTimeout(1500);
  }

  /** Fetches everything, as a new device does. Gives its longest time without a new frame. */
  async firstRun() {
    await this.rest();
    await this.call('runs.prepareFirstRun');
    return this.measure<number>('runs.run', [], true);
  }

  /** Seconds until the user sees the job lists. */
  async restart(): Promise<number> {
    // Whatever screen was open last.
    await this.page.goto(new URL('/', this.page.url()).href);
    await this.page.locator('job-list-overview ion-badge').first().waitFor();
    return (await this.page.evaluate(() => performance.now())) / 1000;
  }

  /** Scrolls fast through the list of a screen while the page watches its rows. */
  async scroll(screen: string) {
    const list = this.page.locator(`${screen} .scroller`);
    const { x, y, width, height } = (await list.boundingBox())!;
    const watched = this.call<RowsWatched>('jobs.watchRows', screen, SCROLL_SECONDS);
    const tools = await this.page.context().newCDPSession(this.page);
    await tools.send('Input.synthesizeScrollGesture', {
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
}
