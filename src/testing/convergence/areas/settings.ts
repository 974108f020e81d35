import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../../../sandbox/server.ts';
import { ChangesService } from '@/shared/changeLog/services/changes.service';
import { ConnectionService } from '@/shared/database-settings/services/connection.service';
import { SynchronizationType } from '@/shared/model/types';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { UserChangeService } from '@/shared/services/user-change.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import { runToEnd, selectUnit } from '../../test-phone';
import { readLogin, switchOff, switchOn } from '../device';
import { pick, type Area, type Deed, type World } from '../world';

/** Not every day. */
const seldom =
  (deed: Deed): Deed =>
  async (world) =>
    world.draw(3) === 0 ? deed(world) : undefined;

/** What the user does with the app itself. */
export const settings: Area = {
  user: [
    async ({ sandbox }) => {
      await switchOn(sandbox, await switchOff());
      return 'app closed and started';
    },
    // Some work in one unit and some in the other, as on a day in port.
    async (world) => {
      const { unitNo } = pick(world, world.sandbox.state.units.all());
      await selectUnit(unitNo);
      return `unit ${unitNo} selected`;
    },
    seldom(async () => {
      await TestBed.inject(LocalStorageService).setFullSyncNextTime(true);
      return 'the next run fetches everything';
    }),
    seldom(changeUser),
  ],
  office: [
    // Who changes ships is given the new one and loses the old one, whatever waits on his device.
    async ({ sandbox, draw }) => {
      const [account] = sandbox.state.accounts;
      const all = sandbox.state.units.all().map(({ unitNo }) => unitNo);
      account.unitNos = account.unitNos.length < all.length ? all : [all[draw(all.length)]];
      await chooseUnit(sandbox);
      return `${account.name} may work in ${account.unitNos.join(' and ')}`;
    },
  ],
};

/** One of the user's own, as the app asks him to. */
async function chooseUnit({ state }: Sandbox): Promise<void> {
  const { login } = await readLogin();
  const { unitNos } = state.accounts.find((each) => each.login === login)!;
  const { unitNo } = await TestBed.inject(UnitService).getSelectedUnit();
  if (!unitNos.includes(unitNo!)) await selectUnit(unitNos[0]);
}

/** Two people share the device. Whoever has unsent work stays. */
export async function changeUser({ sandbox }: World): Promise<string> {
  const { login } = await readLogin();
  const account = sandbox.state.accounts.find((each) => each.login !== login)!;
  await logOff(sandbox);
  await TestBed.inject(ConnectionService).changeUser(account.login, account.password);
  await chooseUnit(sandbox);
  const failure = await runToEnd(sandbox);
  return `${account.name} logs in: ${failure ?? 'ended well'}`;
}

/** As the menu does it: what waits is sent first. Fails when something is left. */
export async function logOff(sandbox: Sandbox): Promise<void> {
  if (await TestBed.inject(ChangesService).hasPendingChanges()) {
    await runToEnd(sandbox, SynchronizationType.Submit);
  }
  await TestBed.inject(UserChangeService).logOff();
}
