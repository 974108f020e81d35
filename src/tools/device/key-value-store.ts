import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Preferences } from '@capacitor/preferences';
import { InOrder } from '@/tools/in-order';
import { IndexedStore } from './indexed-store';

interface TextStore {
  get(key: string): Promise<string | null | undefined>;
  set(key: string, text: string): Promise<void>;
}

/**
 * Small settings that outlive restarts, updates and the clearing of the local database.
 * A read sees every write issued before it, also one that nobody waited for.
 */
@Injectable({ providedIn: 'root' })
export class KeyValueStore {
  private readonly store = openStore();
  private readonly steps = new InOrder();

  async get<T>(key: string): Promise<T | undefined> {
    const text = await this.steps.run(async () => (await this.store).get(key));
    return text == null ? undefined : ((JSON.parse(text) as T | null) ?? undefined);
  }

  set(key: string, value: unknown): Promise<void> {
    const text = JSON.stringify(value ?? null);
    return this.steps.run(async () => (await this.store).set(key, text));
  }
}

async function openStore(): Promise<TextStore> {
  if (Capacitor.isNativePlatform()) return devicePreferences;
  const indexed = new IndexedStore('settings');
  return (await indexed.isUsable()) ? indexed : plainStorage;
}

const devicePreferences: TextStore = {
  get: async (key) => (await Preferences.get({ key })).value,
  set: (key, value) => Preferences.set({ key, value }),
};

const plainStorage: TextStore = {
  get: async (key) => localStorage.getItem(key),
  set: async (key, text) => localStorage.setItem(key, text),
};
