/*
 * Lets users see their own record and units, search the users of the log-in's unit, and lets
 * devices steer what is delivered to them. The unit numbers of the account are the base: they are
 * turned into unit records both for the list of own units and for narrowing the unit search.
 */
import type { Account } from '../data/accounts.ts';
import type { Installation } from '../installation.ts';
import { type Call, Refusal, type Route, unitOf } from '../router.ts';
import { search } from '../search.ts';
import { field, list, text } from '../values.ts';

function unitsOf(installation: Installation, account: Account) {
  // Keeps the order of the account's numbers. A number without a unit turns into an empty array,
  // which flatMap drops.
  return account.unitNos.flatMap(
    (unitNo) => installation.units.find((unit) => unit.unitNo === unitNo) ?? [],
  );
}

function ownAccount({ session, params }: Call): Account {
  if (params['userNo'] !== session.account.userNo) {
    throw new Refusal(403);
  }
  return session.account;
}

/** The person's record in the home unit, with a link to all their units. */
function ownUser(call: Call) {
  const account = ownAccount(call);
  // A person can have a record in several units; the first unit number of the account marks the
  // home unit.
  const user = call.installation.users.find(
    (each) => each['userNo'] === account.userNo && each['unitNo'] === account.unitNos[0],
  );
  if (!user) {
    throw new Refusal(403);
  }
  // Without encoding, a user number such as "A/7" would add a segment to the path; it becomes
  // "A%2F7".
  const url = `${call.root}/Users/${encodeURIComponent(account.userNo)}/Units`;
  return { ...user, links: [{ key: 'Units', url }] };
}

function searchUnits(call: Call) {
  const own = new Set(unitsOf(call.installation, call.session.account).map((unit) => unit.guid));
  // Reduces the result to the account's units, whichever unit the log-in names.
  return search(call, call.installation.units).filter((unit) => own.has(String(unit['guid'])));
}

export const userAndUnitRoutes: Route[] = [
  { method: 'GET', path: 'Users/:userNo', handle: ownUser },
  {
    method: 'GET',
    path: 'Users/:userNo/Units',
    handle: (call) =>
      unitsOf(call.installation, ownAccount(call)).map((unit) => ({
        guidForReferencedObject: unit.guid,
      })),
  },
  { method: 'POST', path: 'Units/search', handle: searchUnits },
  {
    method: 'POST',
    path: 'Users/search',
    handle: (call) => search(call, call.installation.users, { unitGuid: unitOf(call).guid }),
  },
  {
    method: 'POST',
    path: 'Device/confirm',
    handle: ({ installation, body }) => {
      installation.deliveries.confirm(text(body, 'requestIdGuid'));
    },
  },
  {
    method: 'POST',
    path: 'IosDataSync/ResetObjectIosDataSync',
    since: '5.15.32',
    handle: ({ installation, body }) => {
      // Marked records come again with the next delivery to this device, even if they have not
      // changed.
      const guids = list(body, 'objectGuids').map(String);
      installation.deliveries.mark(String(field(body, 'deviceGuid')), guids);
    },
  },
];
