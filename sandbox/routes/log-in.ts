/*
 * Opens sessions and answers questions about the account behind one. A log-in checks the account
 * first and the unit second, then hands both to the session store, whose token is the answer.
 */
import { type Call, Refusal, type Route } from '../router.ts';
import { text } from '../values.ts';

function logIn({ installation, body, query }: Call) {
  const login = text(body, 'login').toLowerCase();
  const account = installation.accounts.find((each) => each.login.toLowerCase() === login);
  // The login matches in any letter case, the password only exactly. An unknown login and a wrong
  // password get the same answer.
  if (!account || account.password !== text(body, 'password')) {
    throw new Refusal(400, 'Invalid credentials');
  }
  const unitNo = text(body, 'unitNo');
  const unit = installation.units.find((each) => each.unitNo === unitNo);
  // A log-in without a unit number is allowed and skips this check.
  if (unitNo && (!unit || !account.unitNos.includes(unitNo))) {
    throw new Refusal(400, `User ${account.userNo} has no access to unit ${unitNo}.`);
  }
  // A missing, zero or non-numeric lifetime becomes undefined, which leaves the duration to the
  // session store.
  const minutes = Number(query.get('lifetime')) || undefined;
  return { accessToken: installation.sessions.open(account, unit, minutes).token };
}

function roles({ params, session }: Call) {
  // Users may ask for their own roles only.
  if (params['login'].toLowerCase() !== session.account.login.toLowerCase()) {
    throw new Refusal(403);
  }
  return session.account.roles;
}

export const logInRoutes: Route[] = [
  { method: 'POST', path: 'Auth', anonymous: true, handle: logIn },
  {
    method: 'GET',
    path: 'Auth',
    handle: ({ session }) => ({
      userNo: session.account.userNo,
      login: session.account.login,
      name: session.account.name,
    }),
  },
  { method: 'GET', path: 'Auth/UserRights', handle: ({ session }) => session.account.rights },
  {
    method: 'GET',
    path: 'Auth/FileDownloadToken',
    handle: ({ installation, session }) => ({
      accessToken: installation.sessions.open(session.account, session.unit, 2).token,
    }),
  },
  { method: 'GET', path: 'Auth/:login/roles', handle: roles },
];
