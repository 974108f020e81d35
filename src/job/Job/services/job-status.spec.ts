import { JobHistoryEntity } from '@/job/JobHistory/model/job-history.entity';
import { JobEntity } from '../model/job.entity';
import { getOverdueDays, getStatus, getStatusImage } from './job-status';

const jobWith = (values: Partial<JobEntity>) => Object.assign(new JobEntity(), values);

describe('the state of a job', () => {
  afterEach(() => vi.useRealTimers());

  it.each([
    ['2026-06-10T00:00:00.000Z', null],
    ['2026-06-10T08:00:00.000Z', null],
    ['2026-06-09T18:00:00.000Z', 0],
    ['2026-06-09T12:00:00.000Z', 1],
    ['2026-06-09T00:00:00.000Z', 1],
    ['2026-06-07T00:00:00.000Z', 3],
    [null, null],
  ])('due at %s it is %s days late', (nextDate, expected) => {
    vi.useFakeTimers({ now: new Date(2026, 5, 10, 23, 30) });
    expect(getOverdueDays(jobWith({ nextDate }))).toBe(expected);
  });

  it.each([
    ['h', 'Open', 'Activated', 'job_ongoing'],
    ['h', 'Final', 'Finalized', 'job_finalized'],
    ['h', 'Other', 'NotActivated', 'job_todo'],
    ['', 'Open', 'NotActivated', 'job_todo'],
  ])('with job history <%s> %s it is %s', (guid, status, expected, image) => {
    const job = jobWith({ jobHistory: Object.assign(new JobHistoryEntity(), { guid, status }) });
    job.status = getStatus(job);
    expect(job.status).toBe(expected);
    expect(getStatusImage(job)).toBe(`./assets/images/${image}.svg`);
    job.overdueDays = 1;
    expect(getStatusImage(job).includes('overdue')).toBe(expected === 'NotActivated');
  });
});
