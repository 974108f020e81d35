/*
 * Sends three failures to a local server in place of the report service, then reads the raw bodies
 * it received. What failed must be found in them, what the user entered must not.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { text } from 'node:stream/consumers';
import { HttpErrorResponse } from '@angular/common/http';
import { releaseSettings } from '@/tools/release-settings';
import { sendCrashReport } from './crash-report-client';
import { HttpError } from './http-error';

it('tells what failed and where, and nothing of what the user did', async () => {
  const reports: string[] = [];
  const receiver = createServer(async (request, response) => {
    reports.push(await text(request));
    response.setHeader('access-control-allow-origin', '*').end('{}');
  });
  await new Promise<void>((resolve) => receiver.listen(0, resolve));
  const { port } = receiver.address() as AddressInfo;
  // Set before the first report, because the client is opened once and keeps this address.
  releaseSettings.crashReportEndpoint = `http://0123456789abcdef@localhost:${port}/1`;
  const url = 'https://ship/JobHistories/appSubmit';
  const form = { reportedBy: 'Karlsen', manhour: 7.5 };
  const context = { environment: 'production', release: '5.15.38', tags: {} };

  await sendCrashReport(new HttpError('Conflict', url), context);
  // This is no instance of Error, so a new one is made from its message, which names the address
  // but not the form.
  await sendCrashReport(new HttpErrorResponse({ url, status: 409, error: form }), context);
  await sendCrashReport({ form }, context);

  // The event id comes back without waiting for the report to arrive.
  await vi.waitFor(() => expect(reports).toHaveLength(3));
  releaseSettings.crashReportEndpoint = '';
  receiver.close();
  // They may overtake each other.
  const count = (fact: string) => reports.filter((report) => report.includes(fact)).length;
  expect([count('Conflict'), count(url)]).toEqual([1, 2]);
  expect(reports.join()).not.toMatch(/Karlsen|manhour/);
});
