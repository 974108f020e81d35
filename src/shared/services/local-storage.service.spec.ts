import { TestBed } from '@angular/core/testing';
import { LocalStorageService } from './local-storage.service';

describe('LocalStorageService', () => {
  let storage: LocalStorageService;

  /** As after a restart: new services over what the browser has kept. */
  function restart() {
    TestBed.resetTestingModule();
    storage = TestBed.inject(LocalStorageService);
  }

  beforeEach(() => {
    localStorage.clear();
    restart();
  });

  it('makes one device id for the life of the installation', async () => {
    expect(await storage.initialize()).toBe(true);
    const id = await storage.getDeviceId();
    expect(id).toMatch(/^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/);
    restart();
    await storage.initialize();
    expect(await storage.getDeviceId()).toBe(id);
  });

  it('reports a store that fails by its result only', async () => {
    vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new Error('The disk is full.');
    });
    expect(await storage.initialize()).toBe(false);
    vi.restoreAllMocks();
    expect(await storage.initialize()).toBe(true);
  });

  it('reads what was written before, also when nobody waited for it', async () => {
    void storage.setStockFavorite(['a']);
    void storage.setStockFavorite(['a', 'b']);
    expect(await storage.getStockFavorite()).toEqual(['a', 'b']);
  });

  it('asks a device that never synchronized for everything', async () => {
    expect(await storage.getFullSyncNextTime()).toBe(true);
    await storage.resetFullSync('unit');
    expect(await storage.getFullSyncNextTime()).toBe(false);
  });

  it('goes on with what a device holds that comes from an earlier release', async () => {
    await storage.setFullSyncNextTime(false);
    expect(await storage.beginFullSync('unit')).toBe(false);
  });

  it('gives no value for what is missing or was emptied', async () => {
    void storage.SetUserRights(null);
    const [rights, filter, favorites] = await Promise.all([
      storage.getUserRights(),
      storage.getLastFilter(),
      storage.getStockFavorite(),
    ]);
    expect([rights, filter, favorites]).toEqual([undefined, undefined, []]);
  });
});
