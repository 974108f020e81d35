/*
 * Gives devices their to-do list, takes in new jobs and job histories, and lets clients read
 * histories back. Reading goes in steps: a history comes without its lists but with links, and
 * each link leads to one list. Both steps pass through the same lookup, which decides whether the
 * caller may see the history at all. Booking and building the to-do list happen in other modules;
 * here the unit is checked and the answer shaped.
 */
import { bookHistory } from '../booking.ts';
import { mapPage } from '../data/map-page.ts';
import { submitJob } from '../new-jobs.ts';
import type { HistoryRecord, HoursLine, ServerRecord } from '../records.ts';
import { type Call, Refusal, type Route, unitOf } from '../router.ts';
import { search, searchRecords } from '../search.ts';
import { toDoChecksum, toDoList } from '../to-do.ts';
import { reaches, text } from '../values.ts';

function submitHistory(call: Call) {
  const unit = unitOf(call);
  // The unit in the body must be that of the log-in. This is tested before booking, so a refused
  // history changes nothing.
  if (text(call.body, 'unitGuid') !== unit.guid) {
    throw new Refusal(400, `The job history does not belong to unit ${unit.unitNo}.`);
  }
  const { jobHistories, settings } = call.installation;
  // Judged by the stored status, not the one sent: a history that is still unknown or not yet
  // final passes, so the request that finishes a job is accepted.
  if (settings.refusesFinished && jobHistories.get(text(call.body, 'guid'))?.status === 'Final') {
    throw new Refusal(400, 'This job is finished already.');
  }
  const { guid, unitGuid, status } = bookHistory(call.installation, call.body);
  return { guid, unitGuid, status };
}

function history(call: Call): HistoryRecord {
  const found = call.installation.jobHistories.get(call.params['guid']);
  const isHidden = call.installation.settings.tellsLittle && found?.status !== 'Final';
  // An unknown guid leaves found undefined, which differs from any unit guid. Unknown, foreign and
  // hidden histories therefore all end in the same 404.
  if (found?.unitGuid !== unitOf(call).guid || isHidden) {
    throw new Refusal(404);
  }
  return found;
}

/** What a history answers only when it is asked for by its link. */
const HISTORY_PARTS = ['items', 'resources', 'responses', 'documents', 'forms'] as const;

/** Older installations do not keep forms with a history. */
function historyLinks({ installation, root }: Call, guid: string) {
  const keys = ['Items', 'Resources', 'Documents'];
  if (reaches(installation.settings.version, '5.15.15')) keys.push('FormTemplates');
  return keys.map((key) => ({ key, url: `${root}/JobHistories/${guid}/${key}` }));
}

const HOURLY_RATE = 62.5;

/**
 * Prices a line of hours at the fixed rate: 2.5 hours give 2.5 * 62.5 = 156.25 EUR.
 */
function withCosts(line: HoursLine) {
  const amount = (value: number) => ({ value, currencyNo: 'EUR' });
  const costs = amount(line.manhour * HOURLY_RATE);
  return { ...line, resourceRate: amount(HOURLY_RATE), externalCosts: null, totalCosts: costs };
}

function historyWithLinks(call: Call) {
  // The spread makes a copy, so that deleting the lists below does not strip them from the record
  // that history returned.
  const own: Partial<HistoryRecord> = { ...history(call) };
  for (const list of HISTORY_PARTS) delete own[list];
  return { ...own, links: historyLinks(call, call.params['guid']) };
}

function historyList(call: Call) {
  const { items, resources, documents, forms } = history(call);
  // Where the installation tells little, lines of items and resources lose their guid. Documents
  // and forms do not pass through here and keep theirs.
  const show = <T extends ServerRecord>({ guid, ...line }: T) =>
    call.installation.settings.tellsLittle ? line : { guid, ...line };
  // The links write "Items" or "FormTemplates", the cases are in lower case; lowering the
  // parameter lets both spellings match.
  switch (call.params['list'].toLowerCase()) {
    case 'items':
      return items.map(show);
    case 'resources':
      return resources.map(withCosts).map(show);
    case 'documents':
      return documents.map((each) => ({ ...each, documentDescription: each['description'] }));
    case 'formtemplates':
      return forms;
    default:
      throw new Refusal(404);
  }
}

/**
 * Shared by search and count so that both cover the same histories. The parts are spread into a
 * new array because the constant is readonly and the search options want a mutable one.
 */
const historiesOfUnit = (call: Call) => ({
  unitGuid: unitOf(call).guid,
  subObjects: [...HISTORY_PARTS],
});

export const jobRoutes: Route[] = [
  {
    method: 'POST',
    path: 'Jobs/appRequest',
    handle: (call) => toDoList(call.installation, unitOf(call).guid),
  },
  {
    method: 'POST',
    path: 'Jobs/appRequest/checksum',
    handle: (call) => toDoChecksum(call.installation, unitOf(call).guid),
  },
  {
    method: 'GET',
    path: 'Jobs/appRequest/showJobsOnMapTemplate',
    since: '5.15.24.2',
    handle: () => ({ content: mapPage }),
  },
  {
    method: 'POST',
    path: 'Jobs/appSubmit',
    // A new job comes with the token of a log-in without unit; the job names its unit.
    handle: ({ installation, session, body }) => ({
      jobGuid: submitJob(installation, session, body).guid,
    }),
  },
  { method: 'POST', path: 'JobHistories/appSubmit', handle: submitHistory },
  {
    method: 'POST',
    path: 'JobHistories/search',
    right: ['JobHistory'],
    handle: (call) => search(call, call.installation.jobHistories, historiesOfUnit(call)),
  },
  {
    method: 'POST',
    path: 'JobHistories/searchCount',
    right: ['JobHistory'],
    handle: (call) =>
      searchRecords(call, call.installation.jobHistories, historiesOfUnit(call)).length,
  },
  { method: 'GET', path: 'JobHistories/:guid', right: ['JobHistory'], handle: historyWithLinks },
  { method: 'GET', path: 'JobHistories/:guid/:list', right: ['JobHistory'], handle: historyList },
];
