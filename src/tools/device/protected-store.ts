import { Injectable } from '@angular/core';
import { SecureStorage } from '@aparajita/capacitor-secure-storage';
import { Capacitor } from '@capacitor/core';
import { InOrder } from '@/tools/in-order';
import { IndexedStore } from './indexed-store';

interface SecretStore {
  get(name: string): Promise<string | undefined>;
  set(name: string, secret: string): Promise<void>;
}

/**
 * Keeps secrets such as the server password where a copy of the app's files does not reveal them. Devices lose
 * their keys at times: whoever needs the secret then asks for it again, and nobody is locked out.
 */
@Injectable({ providedIn: 'root' })
export class ProtectedStore {
  private readonly store = openStore();
  /** What the device refuses to keep lives until the app is closed. */
  private readonly unkept = new Map<string, string>();
  private readonly steps = new InOrder();

  get(name: string): Promise<string | undefined> {
    return this.steps.run(async () => {
      try {
        return this.unkept.get(name) ?? (await (await this.store).get(name));
      } catch (error) {
        console.warn('The device does not give a secret back.', error);
        return undefined;
      }
    });
  }

  set(name: string, secret: string): Promise<void> {
    return this.steps.run(async () => {
      try {
        await (await this.store).set(name, secret);
        this.unkept.delete(name);
      } catch (error) {
        console.warn('The device does not keep a secret.', error);
        this.unkept.set(name, secret);
      }
    });
  }
}

async function openStore(): Promise<SecretStore> {
  if (Capacitor.isNativePlatform()) return systemStore;
  const values = new IndexedStore('secrets');
  // Browsers encrypt on secure pages only. Elsewhere a secret lives until the page is closed.
  return globalThis.crypto.subtle && (await values.isUsable())
    ? new EncryptedStore(values)
    : new MemoryStore();
}

/** The keychain of iOS, the keystore of Android. */
const systemStore: SecretStore = {
  get: async (name) => (await SecureStorage.getItem(name)) ?? undefined,
  set: async (name, secret) => {
    try {
      await SecureStorage.setItem(name, secret);
    } catch {
      // A key that the system has made invalid goes with its entry; the next one is new.
      await SecureStorage.removeItem(name);
      await SecureStorage.setItem(name, secret);
    }
  },
};

interface Sealed {
  iv: Uint8Array<ArrayBuffer>;
  data: ArrayBuffer;
}

class EncryptedStore implements SecretStore {
  constructor(private readonly values: IndexedStore) {}

  async get(name: string): Promise<string | undefined> {
    const sealed = await this.values.get<Sealed>(`secret:${name}`);
    if (!sealed) return undefined;
    const { iv, data } = sealed;
    const bytes = await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, await this.getKey(), data);
    return new TextDecoder().decode(bytes);
  }

  async set(name: string, secret: string): Promise<void> {
    const iv = crypto.getRandomValues(new Uint8Array(12));
    const bytes = new TextEncoder().encode(secret);
    const data = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, await this.getKey(), bytes);
    await this.values.set(`secret:${name}`, { iv, data } satisfies Sealed);
  }

  /** The browser uses the key but never hands it out. */
  private async getKey(): Promise<CryptoKey> {
    const kept = await this.values.get<CryptoKey>('key');
    if (kept) return kept;
    const algorithm = { name: 'AES-GCM', length: 256 };
    const key = await crypto.subtle.generateKey(algorithm, false, ['encrypt', 'decrypt']);
    await this.values.set('key', key);
    return key;
  }
}

class MemoryStore implements SecretStore {
  private readonly secrets = new Map<string, string>();

  async get(name: string): Promise<string | undefined> {
    return this.secrets.get(name);
  }

  async set(name: string, secret: string): Promise<void> {
    this.secrets.set(name, secret);
  }
}
