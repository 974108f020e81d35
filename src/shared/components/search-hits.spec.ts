import { SearchHits } from './search-hits';

it('hears only the search begun last, and drops old hits when one fails', async () => {
  const asked: { question: string; answer: (hits: { guid: string }[]) => void }[] = [];
  const search = new SearchHits((text, isQr) =>
    text === 'broken'
      ? Promise.reject(new Error('No such table'))
      : new Promise<{ guid: string }[]>((answer) => {
          asked.push({ question: `${text} ${isQr}`, answer });
        }),
  );
  const shown = () => [search.text(), search.hits()?.map(({ guid }) => guid), search.searching()];

  const searches = [search.search('pu'), search.search('cp-7', true), search.repeat()];
  expect(asked.map(({ question }) => question)).toEqual(['pu false', 'cp-7 true', 'cp-7 true']);
  for (const pump of [2, 1, 0]) asked[pump].answer([{ guid: `pump ${pump}` }]);
  await Promise.all(searches);
  expect(shown()).toEqual(['cp-7', ['pump 2'], false]);

  await expect(search.search('broken')).rejects.toThrow('No such table');
  expect(shown()).toEqual(['broken', undefined, false]);

  const late = search.search('valve');
  search.clear();
  asked[3].answer([{ guid: 'valve' }]);
  await late;
  expect(shown()).toEqual(['', undefined, false]);
});
