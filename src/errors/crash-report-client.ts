import type { Scope } from '@sentry/browser';
import { releaseSettings } from '@/tools/release-settings';
import { BaseError } from './base-error';

export interface CrashReportContext {
  environment: string;
  release: string;
  tags: Record<string, string | undefined>;
}

let scope: Promise<Scope> | undefined;

/** Sends the error with nothing beside it but the context, and gives the report's event id. */
export async function sendCrashReport(
  error: unknown,
  { environment, release, tags }: CrashReportContext,
): Promise<string> {
  const reports = (await (scope ??= openClient())).clone();
  reports.setTags(tags);
  reports.addEventProcessor((event) => ({ ...event, environment, release }));
  // Which request failed; the error keeps what it carried out of it.
  if (error instanceof BaseError) reports.setExtra('details', error.details);
  // Anything but an error would travel with all that it holds.
  return reports.captureException(error instanceof Error ? error : toError(error));
}

function toError(thrown: unknown): Error {
  return new Error((thrown as { message?: string } | undefined)?.message ?? String(thrown));
}

/** The client's usual integrations would add what the user typed and what the console and requests held. */
async function openClient(): Promise<Scope> {
  const tools = await import('./crash-report-tools');
  const client = new tools.BrowserClient({
    dsn: releaseSettings.crashReportEndpoint,
    transport: tools.makeFetchTransport,
    stackParser: tools.defaultStackParser,
    integrations: [],
    dataCollection: { userInfo: false },
  });
  const opened = new tools.Scope();
  opened.setClient(client);
  client.init();
  return opened;
}
