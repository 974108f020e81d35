import assert from 'node:assert/strict';
import { after, before, describe, test } from 'node:test';
import { RunningApp } from './app.ts';
import { button, goBack, openJob, openMenu, setUp, synchronize } from './steps.ts';

const JOB = 'Adjust valve clearances';

let app: RunningApp;
before(async () => (app = await RunningApp.start()));
after(() => app.stop());

describe('the app installed on a phone', { concurrency: 3 }, () => {
  test('keeps the work when the system loads its page anew or ends its process', async () => {
    const { page, sandbox, shell, errors } = await app.newNativePhone();
    await setUp(page, sandbox);
    await openJob(page, 'Engine department', JOB);
    await button(page, 'Activate Job').click();
    await page.getByRole('button', { name: 'Time used' }).click();
    await button(page, 'Register time').click();
    await button(page, '+1 h').click();
    await button(page, 'OK').click();
    await page.locator('manhour-picker').waitFor({ state: 'detached' });
    await goBack(page, 'jobhistory-resources');
    await page.locator('jobhistory-resources').waitFor({ state: 'detached' });

    await page.reload();
    await page.getByText('Job Information').waitFor();
    await shell.kill();

    const next = await shell.start();
    await openJob(next, 'Engine department', JOB);
    await button(next, 'Finalize Job').click();
    await button(next, 'Finalize').click();
    await next.locator('job-state').getByText('Finalized').waitFor();
    await goBack(next, 'job');
    await goBack(next, 'job-list');
    await openMenu(next, 'Changes');
    await synchronize(next);
    await next.getByText('Everything is synced with KOLVANE').waitFor();

    const { guid } = sandbox.state.jobs.find(({ name }) => name === JOB)!;
    const histories = sandbox.state.jobHistories.all(({ jobGuid }) => jobGuid === guid);
    const booked = histories.map(({ status, resources }) => [status, resources[0]?.manhour]);
    assert.deepEqual(booked, [['Final', 1]]);
    assert.deepEqual([errors, shell.unanswered], [[], []]);
  });
});
