/*
 * Drives the app in a browser page that is connected to a sandbox of its own. What is to be done
 * goes by name to `window.bench` in the page, which returns an answer and the seconds; `call` and
 * `seconds` each pass on one half of what `measure` gets. `start` connects before the first run,
 * which needs the server. `DrivenPhone` takes its page from a shell, and replaces the reading of
 * traffic and the stopping.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser, Page } from 'playwright-core';
import { Shell } from '../e2e/native/shell.ts';
import { Link } from '../sandbox/link.ts';
import { type Sandbox, startSandbox } from '../sandbox/server.ts';
import type { Device, Measured } from './page/devices.ts';

/** Pixels a second: as fast as a thumb can swipe. */
const SCROLL_SPEED = 8_000;
/**
 * Together with the speed this makes a way of 64,000 pixels.
 */
const SCROLL_SECONDS = 8;

export interface Size {
  components: number;
  items: number;
  jobs: number;
  counters: number;
  /** Filled in before: the server tells of them in each run. */
  forms: number;
}

/** The app in a page of its own, connected to an installation with so much data. */
export class DrivenDevice implements Device {
  readonly sandbox: Sandbox;
  private readonly page: Page;

  protected constructor(page: Page, sandbox: Sandbox) {
    this.page = page;
    this.sandbox = sandbox;
  }

  static async start(browser: Browser, url: string, seed: Size): Promise<DrivenDevice> {
    const sandbox = await startSandbox({ fleetManagement: false, seed });
    const context = await browser.newContext({ viewport: { width: 1180, height: 820 } });
    const page = await context.newPage();
    await page.goto(url);
    const device = new DrivenDevice(page, sandbox);
    await device.connect();
    // The first run fetches the answers that the later ones read from memory.
    await device.firstRun();
    return device;
  }

  async call<Answer = void>(name: string, ...values: unknown[]): Promise<Answer> {
    return (await this.measure<Answer>(name, values)).answer;
  }

  /**
   * With `untilSaved` the page is asked to wait for the saving too. Names and values travel as an
   * argument, because the function runs in the page and can't see the variables here; they have to
   * be serializable.
   */
  async measure<Answer>(name: string, values: unknown[] = [], untilSaved = false) {
    // After a load or a restart the page may not have set this up yet.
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

  /**
   * A fixed pause of 1.5 seconds, not a check that the page is idle.
   */
  rest() {
    return this.page.waitForTimeout(1500);
  }

  /**
   * The pause comes before the preparation, so that earlier work does not run into the restored
   * database. The answer is the longest gap between frames.
   */
  async firstRun() {
    await this.rest();
    await this.call('runs.prepareFirstRun');
    return this.measure<number>('runs.run', [], true);
  }

  async restart(): Promise<number> {
    // Whatever screen was open last.
    await this.page.goto(new URL('/', this.page.url()).href);
    // The first badge above the job lists marks the end of the start.
    await this.page.locator('job-list-overview ion-badge').first().waitFor();
    // The page's clock begins at zero with its navigation, so 2,340 milliseconds become 2.34
    // seconds.
    return (await this.page.evaluate(() => performance.now())) / 1000;
  }

  async scroll(screen: string) {
    const list = this.page.locator(`${screen} .scroller`);
    // The list has to be visible, or there is no box to take the middle of.
    const { x, y, width, height } = (await list.boundingBox())!;
    // Not awaited yet: the page must already be watching when the gesture begins. The result is
    // returned at the end.
    const watched = this.call<Awaited<ReturnType<Device['scroll']>>>(
      'jobs.watchRows',
      screen,
      SCROLL_SECONDS,
    );
    // The gesture is a command of the DevTools protocol, so this needs a Chromium browser.
    const tools = await this.page.context().newCDPSession(this.page);
    // A negative distance moves down the list. At this speed the way takes as long as the rows are
    // watched, 8 seconds.
    await tools.send('Input.synthesizeScrollGesture', {
      x: x + width / 2,
      y: y + height / 2,
      yDistance: -SCROLL_SPEED * SCROLL_SECONDS,
      speed: SCROLL_SPEED,
      gestureSourceType: 'mouse',
    });
    return watched;
  }

  async setLink(milliseconds?: number, kilobitsPerSecond?: number) {
    // If either value is missing or 0 there is no slow link.
    this.sandbox.faults.link =
      milliseconds && kilobitsPerSecond ? new Link(milliseconds, kilobitsPerSecond) : undefined;
  }

  /**
   * Tells what went through since the last reading. A link has to be set, or this throws.
   */
  async readLink() {
    const link = this.sandbox.faults.link!;
    const { requests, bytes } = link;
    // The same object is set to zero, since the sandbox goes on counting in it; the two values
    // were taken out before.
    Object.assign(link, { requests: 0, bytes: 0 });
    return { requests, bytes };
  }

  /**
   * `DrivenPhone` overrides this, so only a device in a plain page ends up here.
   */
  readTraffic(): ReturnType<Device['readTraffic']> {
    throw new Error('Only a phone has a bridge between its page and the system.');
  }

  async stop() {
    await this.page.context().close();
    await this.sandbox.close();
  }

  /** The page asks this installation from now on. */
  protected async connect(): Promise<void> {
    // Signs in with the first account of the sandbox.
    const [{ login, password }] = this.sandbox.state.accounts;
    await this.call('runs.connect', this.sandbox.url, login, password);
  }
}

/** An Android phone on which the app is installed: its database is the system's. */
export class DrivenPhone extends DrivenDevice {
  private readonly shell: Shell;
  /**
   * Made for this phone alone and removed in `stop`.
   */
  private readonly folder: string;

  private constructor(page: Page, sandbox: Sandbox, shell: Shell, folder: string) {
    super(page, sandbox);
    this.shell = shell;
    this.folder = folder;
  }

  /**
   * Makes no first run, unlike `start`, so the first one is left to be measured.
   */
  static async startPhone(browser: Browser, seed: Size): Promise<DrivenPhone> {
    const folder = mkdtempSync(join(tmpdir(), 'phone-'));
    const shell = new Shell(browser, '.angular/bench', folder, {}, '/');
    const sandbox = await startSandbox({ fleetManagement: false, seed });
    const phone = new DrivenPhone(await shell.start(), sandbox, shell, folder);
    await phone.connect();
    // Drops what starting and connecting sent, so that the next reading begins at zero.
    await phone.readTraffic();
    return phone;
  }

  override async readTraffic() {
    const { messages, longest } = this.shell.traffic;
    // Cleared in place, because the shell goes on counting in this object.
    Object.assign(this.shell.traffic, { messages: 0, characters: 0, longest: 0 });
    return { messages, longest };
  }

  /**
   * Ends the shell in place of closing the page's context. The folder goes last, when the shell
   * that was given it has been stopped.
   */
  override async stop() {
    await this.shell.kill();
    await this.sandbox.close();
    rmSync(this.folder, { recursive: true, force: true });
  }
}
