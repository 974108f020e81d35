import type { ChangeType } from '@/shared/changeLog/model/change-log.entity';
import { JobHistoryItemEntity } from '../model/job-history-item.entity';
import { JobHistoryEntity } from '../model/job-history.entity';
import { asMadeHere, tells, toChanges } from './job-history-changes';
import { getPendingQuantity } from './job-history-totals';

it.each([
  [{ quantity: 7, apiQuantity: 5 }, 2],
  [{ quantity: 7 }, 7],
  [{ quantity: 0.3, apiQuantity: 0.1 }, 0.2],
  [{ quantity: 7, apiQuantity: 5, deleted: true }, 5],
  // A server that does not repeat its quantity must hear of the deletion all the same.
  [{ quantity: 5, deleted: true }, 5],
  [{ quantity: 5, createdOnClient: true, deleted: true }, 0],
])('of %o the server is told %d', (line, expected) => {
  expect(getPendingQuantity(Object.assign(new JobHistoryItemEntity(), line))).toBe(expected);
});

it.each<[ChangeType, string, boolean]>([
  ['ManHour', 'hours', true],
  ['ManHour', 'other hours', false],
  ['Remarks', 'remark', true],
  ['Images', 'picture', true],
  ['Activated', 'work', true],
  // It waits for a picture.
  ['Finalized', 'work', false],
])('takes a change (%s of %s) for sent only when it was in what was sent', (...change) => {
  const [changeType, objectGuid, isTold] = change;
  const body = toChanges(
    Object.assign(new JobHistoryEntity(), {
      guid: 'work',
      status: 'Open',
      resources: [{ guid: 'hours' }, { guid: 'other hours' }],
      responses: [{ guid: 'remark' }],
      jobHistoryPictures: [{ guid: 'picture', uploaded: true }],
    }),
    new Set(['hours', 'remark', 'picture']),
  );
  expect(tells(body, { changeType, objectGuid })).toBe(isTold);
});

it('names a picture of a registration made here only once the server has its file', () => {
  const jobHistoryPictures = [
    { guid: 'there', uploaded: true },
    { guid: 'here', uploaded: false, documentNo: 'A1' },
  ];
  const work = Object.assign(new JobHistoryEntity(), { guid: 'work', jobHistoryPictures });
  expect(asMadeHere(work).jobHistoryPictures).toMatchObject([{ guid: 'there' }]);
});
