import { TestBed } from '@angular/core/testing';
import { LoadingController } from '@ionic/angular';
import { AlertService } from '@/shared/services/alert.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { GeoLocationHelper } from '@/shared/services/geo-location-helper';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { JobEntity } from '../../model/job.entity';
import { JobCreatorService } from '../../services/job-creator.service';
import { JobCoordinatesComponent } from './job-coordinates.component';

const USE_ON_JOB = 'Use my location on the Job';
const USE_ON_COMPONENT = 'Use my location on the Component';

describe('the coordinates of a job', () => {
  let agrees: boolean;
  let errors: string[];
  let latitude: number | undefined;

  beforeEach(async () => {
    agrees = true;
    errors = [];
    latitude = 55.4;
    await createTestApp({
      provide: LoadingController,
      useValue: { create: async () => undefined },
    });
    const alerts = TestBed.inject(AlertService);
    vi.spyOn(alerts, 'showConfirmationDialog').mockImplementation(async () => agrees);
    vi.spyOn(alerts, 'showError').mockImplementation((text) => void errors.push(text));
    vi.spyOn(TestBed.inject(GeoLocationHelper), 'getCoordinates').mockImplementation(async () => {
      if (latitude === undefined) throw new Error('No location');
      return { latitude, longitude: 8.5, accuracy: 5 };
    });
    await query(
      `INSERT INTO job (guid, jobNo, componentGuid) VALUES ('j', '7', 'c'), ('k', '8', '')`,
    );
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  const open = async (inputs: object, ...rights: string[]) => {
    vi.spyOn(TestBed.inject(UserRightService), 'hasUserRight').mockImplementation((right) =>
      rights.includes(right),
    );
    const fixture = TestBed.createComponent(JobCoordinatesComponent);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    const rows = () => [...fixture.nativeElement.querySelectorAll('ion-item')] as HTMLElement[];
    await vi.waitFor(async () => {
      await fixture.whenStable();
      expect(rows().length).toBeGreaterThan(0);
    });
    const texts = () => rows().map(({ textContent }) => textContent?.trim());
    const tap = async (text: string) => {
      rows()[texts().indexOf(text)].click();
      await fixture.componentInstance.canDeactivate();
    };
    return { texts, tap };
  };
  const stored = () =>
    query('SELECT gpsLatitude AS job, componentGPSLatitude AS component FROM job LIMIT 1');
  const changes = () => query('SELECT changeType, primaryReferenceGuid AS job FROM changeLog');

  it('takes over where the user stands, and sends the newest position once', async () => {
    // Somebody has begun to make another job: leaving this one has nothing to do with it.
    TestBed.inject(JobCreatorService).setJobDraft(new JobEntity());
    const { tap } = await open({ jobGuid: 'j' }, 'Job_Update');
    await tap(USE_ON_JOB);
    latitude = 56;
    await tap(USE_ON_JOB);
    expect(await stored()).toEqual([{ job: 56, component: null }]);
    expect(await changes()).toEqual([{ changeType: 'JobGPSCoordinate', job: 'j' }]);
  });

  it.each([
    { why: 'the user thinks better of it', agreed: false, found: 55, told: [] },
    { why: 'there is no position', agreed: true, found: undefined, told: ['No location'] },
  ])('changes nothing when $why', async ({ agreed, found, told }) => {
    agrees = agreed;
    latitude = found;
    const { tap } = await open({ jobGuid: 'j' }, 'Component_Update');
    await tap(USE_ON_COMPONENT);
    expect(errors).toEqual(told);
    expect([await stored(), await changes()]).toEqual([[{ job: null, component: null }], []]);
  });

  it('offers what the user may do, and no component where there is none', async () => {
    const { texts } = await open({ jobGuid: 'k' }, 'Component_Update');
    expect(texts()).toEqual(['Latitude', 'Longitude', 'Show the Job on a map']);
  });

  it('changes nothing but the draft of a job that is being made', async () => {
    const draft = Object.assign(new JobEntity(), { guid: 'new', componentGuid: 'c' });
    const creator = TestBed.inject(JobCreatorService);
    creator.setJobDraft(draft);
    vi.spyOn(creator, 'canDeactivate').mockResolvedValue(true);
    const { tap } = await open({ createMode: true }, 'Component_Update');
    await tap(USE_ON_COMPONENT);
    const position = { componentGPSLatitude: 55.4, componentGPSLongitude: 8.5 };
    expect(draft).toMatchObject({ ...position, movesComponent: true });
    expect(await changes()).toEqual([]);
  });
});
