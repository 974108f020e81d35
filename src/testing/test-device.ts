/*
 * Brings a device into the state that a run would leave, by calling the app's services directly.
 * The account and unit come from the sandbox's state, and the services from the TestBed, which has
 * to be configured first. Logging in stores a unit and a user, so it comes before the download,
 * which asks for the selected unit.
 */
import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../sandbox/server.ts';
import { userGuid } from '../../sandbox/data/accounts.ts';
import type { JobEntity } from '@/job/Job/model/job.entity';
import { JobListApiService } from '@/job/Job/services/job-list-api.service';
import { JobService } from '@/job/Job/services/job.service';
import { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UnitService } from '@/shared/unit/services/unit.service';
import { UserEntity } from '@/shared/user/model/user.entity';
import { AuthenticationService } from '@/shared/user/services/authentication.service';
import { UserService } from '@/shared/user/services/user.service';

/** Logs the sandbox's first user in to the first unit, without a run. */
export async function logIn({ state }: Sandbox): Promise<void> {
  const [{ login, password, userNo, name, unitNos }] = state.accounts;
  // The account's first unit number decides, not the order of the units; without a match the
  // destructuring below throws.
  const unit = state.units.find(({ unitNo }) => unitNo === unitNos[0])!;
  const { guid, unitNo } = unit;
  await TestBed.inject(UnitService).updateOrInsertEntity(
    Object.assign(new UnitEntity(), { guid, unitNo, MarkedForSynchronization: true }),
  );
  // The user points to the unit by the guid stored just above, and its own guid is derived from
  // user number and unit number together.
  await TestBed.inject(UserService).LogUserIn(
    Object.assign(new UserEntity(), {
      guid: userGuid(userNo, unitNo),
      unitGuid: guid,
      userNo,
      name,
    }),
  );
  const authentication = TestBed.inject(AuthenticationService);
  await authentication.authenticate(login, password, unitNo);
  await authentication.authenticate(login, password);
}

/** Takes the unit's jobs over, as a run does. */
export async function downloadJobs(): Promise<void> {
  const { unitNo } = await TestBed.inject(UnitService).getSelectedUnit();
  // The jobs are requested for the selected unit's number, so the answer belongs to the unit that
  // is stored on the device.
  const jobs = await TestBed.inject(JobListApiService).postAppRequest<JobEntity[]>(null, unitNo);
  await TestBed.inject(JobService).replaceJobs(jobs);
}
