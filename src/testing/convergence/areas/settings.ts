import { TestBed } from '@angular/core/testing';
import { ConnectionService } from '@/shared/database-settings/services/connection.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import { runToEnd, selectUnit } from '../../test-phone';
import { readLogin, switchOff, switchOn } from '../device';
import type { Area, Deed, World } from '../world';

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
    seldom(async ({ sandbox }) => {
      const selected = await TestBed.inject(UnitService).getSelectedUnit();
      const { unitNo } = sandbox.state.units.find((each) => each.unitNo !== selected.unitNo)!;
      await selectUnit(unitNo);
      return `unit ${unitNo} selected`;
    }),
    seldom(async () => {
      await TestBed.inject(LocalStorageService).setFullSyncNextTime(true);
      return 'the next run fetches everything';
    }),
    seldom(changeUser),
  ],
  office: [],
};

/** Two people share the device. */
export async function changeUser({ sandbox }: World): Promise<string> {
  const { login } = await readLogin();
  const account = sandbox.state.accounts.find((each) => each.login !== login)!;
  const connection = TestBed.inject(ConnectionService);
  await connection.logOff();
  await connection.changeUser(account.login, account.password);
  const failure = await runToEnd(sandbox);
  return `${account.name} logs in: ${failure ?? 'ended well'}`;
}
