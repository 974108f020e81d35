import { LatestLoad } from './latest-load';

describe('LatestLoad', () => {
  it('shows only what was asked for last, and drops the failure of an overtaken load', async () => {
    const shown: string[] = [];
    const loads = new LatestLoad();
    const load = (answer: Promise<string>) =>
      loads.run(
        () => answer,
        (text) => shown.push(text),
      );
    const afterNewest = () => new Promise<void>((resolve) => setTimeout(resolve, 10));
    const overtaken = [
      load(afterNewest().then(() => 'old')),
      load(afterNewest().then(() => Promise.reject(new Error('too late')))),
    ];
    await load(Promise.resolve('new'));
    await Promise.all(overtaken);
    expect(shown).toEqual(['new']);
    await expect(load(Promise.reject(new Error('now')))).rejects.toThrow('now');
  });
});
