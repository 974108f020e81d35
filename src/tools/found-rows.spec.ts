import { FoundRows, readAll } from './found-rows';

describe('FoundRows', () => {
  const guids = Array.from({ length: 250 }, (_, index) => `${index}`);
  const create = () => {
    const asked: number[] = [];
    const found = new FoundRows(guids, async (some) => {
      asked.push(some.length);
      return some.toReversed().map((guid) => ({ guid, name: `Pump ${guid}` }));
    });
    return { asked, found };
  };

  it('reads the records that somebody looks at, many at once and each once', async () => {
    const { asked, found } = create();
    await found.withFirst();
    expect(found.first(2)).toMatchObject([{ name: 'Pump 0' }, { name: 'Pump 1' }]);
    for (const index of [190, 191, 199]) expect(found.at(index)).toBeUndefined();
    await vi.waitFor(() => expect(found.at(199)).toMatchObject({ name: 'Pump 199' }));
    expect(asked).toEqual([100, 100]);

    found.replace({ guid: '199', name: 'New pump' });
    expect((await readAll(found))[199]).toEqual({ guid: '199', name: 'New pump' });
    expect((await readAll(found)).map(({ guid }) => guid)).toEqual(guids);
    expect(asked).toEqual([100, 100, 50]);
  });

  it('makes other records only of those that are read', async () => {
    const { asked, found } = create();
    const names = found.convert(async (pumps) =>
      pumps.map(({ guid, name }) => ({ guid, text: name.toUpperCase() })),
    );
    expect((await names.withFirst()).at(7)).toEqual({ guid: '7', text: 'PUMP 7' });
    expect(asked).toEqual([100]);
  });
});
