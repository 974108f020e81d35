import { TestBed } from '@angular/core/testing';
import { ProtectedStore } from './protected-store';

const keystore = vi.hoisted(() => ({
  getItem: vi.fn(),
  setItem: vi.fn(),
  removeItem: vi.fn(),
}));
vi.mock('@aparajita/capacitor-secure-storage', () => ({ SecureStorage: keystore }));
vi.mock('@capacitor/core', () => ({ Capacitor: { isNativePlatform: () => true } }));

describe('a secret on a device whose key is lost', () => {
  const lost = new Error('The key is not valid any more.');
  let store: ProtectedStore;

  beforeEach(() => {
    vi.resetAllMocks();
    vi.spyOn(console, 'warn').mockReturnValue();
    keystore.getItem.mockRejectedValue(lost);
    store = TestBed.inject(ProtectedStore);
  });

  it('counts as none, and is kept again under a new key', async () => {
    expect(await store.get('password')).toBeUndefined();
    keystore.setItem.mockRejectedValueOnce(lost);
    await store.set('password', 'new');
    expect(keystore.removeItem).toHaveBeenCalledWith('password');
    expect(keystore.setItem).toHaveBeenLastCalledWith('password', 'new');
  });

  it('lives until the app is closed where the device keeps nothing', async () => {
    keystore.setItem.mockRejectedValue(lost);
    await store.set('password', 'new');
    expect(await store.get('password')).toBe('new');
  });
});
