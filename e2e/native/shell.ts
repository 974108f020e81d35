import { randomUUID } from 'node:crypto';
import { EventEmitter, once } from 'node:events';
import { existsSync, mkdirSync, renameSync, statSync } from 'node:fs';
import { extname, join } from 'node:path';
import type { Browser, BrowserContext, BrowserContextOptions, Page, Route } from 'playwright-core';
import { ORIGIN, type Platform, writeBridge } from './bridge.ts';
import { leaveToNewRelease } from './earlier-release.ts';
import { httpPlugins } from './http-plugins.ts';
import { Outside, PluginError } from './outside.ts';
import { createPlugins, type Plugins } from './plugins.ts';
import { SqlitePlugin } from './sqlite-plugin.ts';

interface Call {
  callbackId: string;
  pluginId: string;
  methodName: string;
  options: {
    eventName?: string;
    callbackId?: string;
    source?: string;
    directory?: string;
  } & Record<string, never>;
}

interface Traffic {
  messages: number;
  characters: number;
  longest: number;
}

/**
 * The app as it runs on a phone: its page in Chromium with the real script of the bridge, and behind that
 * the plugins. All that the phone keeps lies in one folder, also when the process ends.
 */
export class Shell {
  page!: Page;
  context!: BrowserContext;
  /** Android calls a network connected only once it has reached the internet through it. */
  network = { connected: true, connectionType: 'wifi' };
  /** An iPhone asks before an app may use the network around it, and refuses all requests until then. */
  networkPermission: 'given' | 'unasked' | 'asked' | 'refused' = 'given';
  /** Android up to 12 asks before the app touches a file by its address, also one of its own. */
  refusesStorage = false;
  /** Whether the device can still store something. */
  hasRoom = true;
  readonly outside = new Outside();
  readonly traffic: Traffic = { messages: 0, characters: 0, longest: 0 };
  /** The plugin methods that the app has called. */
  readonly called = new Set<string>();
  private readonly calls = new EventEmitter();
  /** Methods that fail. */
  readonly failing = new Set<string>();
  /** Calls of plugin methods that are not played here. */
  readonly unanswered: string[] = [];

  private readonly browser: Browser;
  private readonly built: string;
  private readonly folder: string;
  private readonly look: BrowserContextOptions;
  private readonly startPath: string;
  private readonly platform: Platform;
  /** The app's own folder, which an iPhone names anew with each version of the app. */
  private data: string;
  private listeners: Call[] = [];
  /** The call that opened another app: Android gives its answer to the next process when this one ends. */
  private saved?: Call;
  private restored?: object;
  private plugins: Plugins = {};
  private sqlite?: SqlitePlugin;

  constructor(
    browser: Browser,
    built: string,
    folder: string,
    look: BrowserContextOptions,
    startPath: string,
    platform: Platform = 'android',
  ) {
    this.browser = browser;
    this.built = built;
    this.folder = folder;
    this.look = look;
    this.startPath = startPath;
    this.platform = platform;
    this.data = join(folder, platform === 'ios' ? randomUUID() : 'data');
    mkdirSync(this.data);
  }

  /** Starts the app's process. */
  async start(): Promise<Page> {
    this.plugins = {
      ...createPlugins(this.folder, this.data, this.platform),
      ...this.outside.plugins(
        this.platform === 'ios'
          ? join(this.folder, 'tmp')
          : join(this.data, 'Documents', 'Pictures'),
        this.platform,
      ),
      ...httpPlugins(this.platform, this.folder),
      Network: { getStatus: () => this.network },
      Keyboard: this.platform === 'ios' ? { setAccessoryBarVisible: () => undefined } : {},
    };
    Object.assign(this.plugins['App'], {
      getState: () => ({ isActive: this.networkPermission !== 'asked' }),
    });
    this.sqlite = new SqlitePlugin(this.data, this.platform, () => this.hasRoom);
    this.listeners = [];
    if (this.saved) this.restored = await this.comeBackTo(this.saved);
    this.context = await this.browser.newContext(this.look);
    await this.context.route(`${ORIGIN}/**`, (route) => this.serve(route));
    await this.context.exposeFunction('toNative', (message: string) => this.receive(message));
    await this.context.addInitScript({ content: writeBridge(this.platform, this.methods()) });
    this.context.setDefaultTimeout(60_000);
    this.page = await this.context.newPage();
    await this.page.goto(`${ORIGIN}${this.startPath}`);
    return this.page;
  }

  /** The system ends the process: no event and no farewell. */
  async kill(): Promise<void> {
    this.sqlite?.die();
    this.sqlite = undefined;
    await this.context.close();
  }

  /** The next start is that of a newer version, which finds the phone as an earlier release has left it. */
  async update(lastChange: string): Promise<void> {
    await this.kill();
    leaveToNewRelease(this.folder, this.data, this.platform, lastChange);
    if (this.platform !== 'ios') return;
    const data = join(this.folder, randomUUID());
    renameSync(this.data, data);
    this.data = data;
  }

  /** What the user does in the other app, the new process hears in the words of the old call. */
  private async comeBackTo({ pluginId, methodName, options }: Call): Promise<object> {
    this.saved = undefined;
    const data = await this.plugins[pluginId][methodName](options);
    return { pluginId, methodName, success: true, data };
  }

  async changeNetwork(network: Shell['network']): Promise<void> {
    this.network = network;
    await this.notify('Network', 'networkStatusChange', network);
  }

  /** The system's back button: without a listener it walks through the page's history. */
  async back(): Promise<void> {
    const isHeard = this.listeners.some(({ options }) => options.eventName === 'backButton');
    await this.notify('App', 'backButton', { canGoBack: true });
    await this.page.evaluate(
      (heard) => (heard ? document.dispatchEvent(new Event('backbutton')) : history.back()),
      isHeard,
    );
  }

  /** Goes back until the app gives way to others, or not at all. The first keys of a new page may be lost. */
  async leave(): Promise<void> {
    const left = this.waitForCall('App.minimizeApp');
    const keys = setInterval(() => void this.back().catch(() => undefined), 500);
    await this.back();
    await left.finally(() => clearInterval(keys));
  }

  /** Until the app calls a plugin's method after this. */
  async waitForCall(method: string): Promise<void> {
    await once(this.calls, method, { signal: AbortSignal.timeout(60_000) });
  }

  private async notify(plugin: string, event: string, data: object): Promise<void> {
    for (const call of this.listeners) {
      if (call.pluginId !== plugin || call.options.eventName !== event) continue;
      await this.page.evaluate(
        (answer) => {
          const { Capacitor } = window as unknown as {
            Capacitor: { fromNative(answer: object): void };
          };
          Capacitor.fromNative(answer);
        },
        { ...call, save: true, success: true, data },
      );
    }
  }

  private methods(): Record<string, string[]> {
    const ofSqlite = Object.getOwnPropertyNames(SqlitePlugin.prototype);
    return {
      ...Object.fromEntries(
        Object.entries(this.plugins).map(([name, plugin]) => [name, Object.keys(plugin)]),
      ),
      CapacitorSQLite: ofSqlite.filter((name) => name !== 'constructor'),
    };
  }

  /** The app's files, those of the device, and requests that the web view sends round by here. */
  private async serve(route: Route): Promise<void> {
    const request = route.request();
    const { pathname, searchParams } = new URL(request.url());
    if (pathname.startsWith('/_capacitor_http_interceptor_')) {
      return this.passOn(route, searchParams.get('u') ?? '');
    }
    if (pathname.startsWith('/_capacitor_file_')) {
      const path = decodeURIComponent(pathname.replace('/_capacitor_file_', ''));
      return existsSync(path) ? route.fulfill({ path }) : route.fulfill({ status: 404 });
    }
    const file = join(this.built, pathname);
    const exists = existsSync(file) && statSync(file).isFile();
    if (!exists && extname(pathname)) return route.fulfill({ status: 404 });
    return route.fulfill({ path: exists ? file : join(this.built, 'index.html') });
  }

  /** The user takes a moment to allow it; the question stands in front of the app meanwhile. */
  private checkNetwork(): void {
    if (this.networkPermission === 'unasked') {
      this.networkPermission = 'asked';
      void this.notify('App', 'appStateChange', { isActive: false });
      setTimeout(() => {
        this.networkPermission = 'given';
        void this.notify('App', 'appStateChange', { isActive: true });
      }, 2000);
    }
    if (this.networkPermission !== 'given') throw new Error('The device is offline.');
  }

  private checkStorage({ directory }: Call['options']): void {
    if (this.platform === 'ios' || !this.refusesStorage || directory) return;
    const message = 'Unable to do file operation, user denied permission request.';
    throw new PluginError(message, 'OS-PLUG-FILE-0007');
  }

  private async passOn(route: Route, url: string): Promise<void> {
    try {
      this.checkNetwork();
      const headers = await route.request().allHeaders();
      const own = Object.entries(headers).filter(([name]) => !/^:|^host$/.test(name));
      const answer = await fetch(url, { headers: Object.fromEntries(own) });
      await route.fulfill({
        status: answer.status,
        contentType: answer.headers.get('content-type') ?? undefined,
        body: Buffer.from(await answer.arrayBuffer()),
      });
    } catch {
      await route.abort('connectionrefused').catch(() => undefined);
    }
  }

  private async receive(message: string): Promise<string | undefined> {
    // What the page still says while its process ends, nobody hears.
    if (!this.sqlite) return undefined;
    const call = JSON.parse(message) as Call;
    const { callbackId, pluginId, methodName, options } = call;
    if (methodName === 'addListener') {
      this.listeners.push(call);
      if (options.eventName !== 'appRestoredResult' || !this.restored) return undefined;
      const event = { ...call, save: true, success: true, data: this.restored };
      this.restored = undefined;
      return JSON.stringify(event);
    }
    if (methodName === 'removeListener') {
      this.listeners = this.listeners.filter((each) => each.callbackId !== options.callbackId);
      return undefined;
    }
    const reply = { save: false, callbackId, pluginId, methodName };
    const answer = JSON.stringify({ ...reply, ...(await this.answer(call)) });
    if (!this.sqlite) return undefined;
    this.traffic.messages++;
    this.traffic.characters += message.length + answer.length;
    this.traffic.longest = Math.max(this.traffic.longest, message.length, answer.length);
    return callbackId === '-1' ? undefined : answer;
  }

  private async answer(call: Call): Promise<object> {
    const { pluginId, methodName, options } = call;
    const plugin = (
      pluginId === 'CapacitorSQLite' ? this.sqlite : this.plugins[pluginId]
    ) as Plugins[string];
    if (!plugin?.[methodName]) this.unanswered.push(`${pluginId}.${methodName}`);
    this.called.add(`${pluginId}.${methodName}`);
    this.calls.emit(`${pluginId}.${methodName}`);
    // Only the camera is opened in the bridge's own way.
    const isSaved =
      this.platform === 'android' &&
      `${pluginId}.${methodName}` === 'Camera.getPhoto' &&
      options.source === 'CAMERA';
    if (isSaved) this.saved = call;
    try {
      if (pluginId === 'CapacitorHttp') this.checkNetwork();
      if (pluginId === 'Filesystem' && methodName !== 'getUri') this.checkStorage(options);
      if (this.failing.has(`${pluginId}.${methodName}`)) throw new Error('It failed.');
      return { success: true, data: await plugin[methodName](options) };
    } catch (error) {
      const { message, code, data } = error as PluginError;
      return { success: false, error: { message, code, data } };
    } finally {
      if (isSaved) this.saved = undefined;
    }
  }
}
