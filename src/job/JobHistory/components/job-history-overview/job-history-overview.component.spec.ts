/*
 * Checks the texts on the overview's buttons against a test database. The setup makes resources
 * and remarks mandatory for the unit and logs in a user with number 1. One test then binds several
 * job histories in turn to a single component and reads each button as its parts joined by a bar.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { JobHistoryEntity } from '../../model/job-history.entity';
import { JobHistoryOverviewComponent } from './job-history-overview.component';

/**
 * Assigning onto a real entity keeps the methods of the class, which a bare object literal would
 * lack.
 */
const history = (registered: object) => Object.assign(new JobHistoryEntity(), registered);

describe('JobHistoryOverviewComponent', () => {
  beforeEach(async () => {
    // The component reads this parameter while it is created. With a guid present it does not ask
    // for a job draft.
    const paramMap = convertToParamMap({ jobGuid: 'j' });
    await createTestApp({ provide: ActivatedRoute, useValue: { snapshot: { paramMap } } });
    await query(`INSERT INTO unit (guid, MarkedForSynchronization) VALUES ('u', 1)`);
    await query(`INSERT INTO user (guid, userNo, unitGuid, loggedIn) VALUES ('me', '1', 'u', 1)`);
    await query(
      `INSERT INTO options (guid, unitGuid, resourceMandatoryJobHistory, jobHistoryRemarkMandatory)
        VALUES ('o', 'u', 1, 1)`,
    );
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  it('marks what is missing, else counts, for the newest job history', async () => {
    const fixture = TestBed.createComponent(JobHistoryOverviewComponent);
    const show = async (jobHistory: JobHistoryEntity, expected: string[]) => {
      fixture.componentRef.setInput('jobHistory', jobHistory);
      fixture.componentRef.setInput('itemsHidden', false);
      // The component fills its signals over several awaits, so the texts are polled until all of
      // them have arrived.
      await vi.waitFor(async () => {
        await fixture.whenStable();
        const buttons = [...fixture.nativeElement.querySelectorAll('button')] as HTMLElement[];
        const parts = buttons.map(({ children }) => [...children].map((part) => part.textContent));
        expect(parts.map((texts) => texts.map((text) => text?.trim()).join('|'))).toEqual(expected);
      });
    };
    // With nothing registered, both mandatory kinds carry the mark. Items are not mandatory here,
    // so that button has neither mark nor count.
    await show(history({}), ['0 h 0 m|!|Time used', '|!|Remarks', '|Items']);

    // Nothing is expected of this history itself. It is bound between the two others, and the next
    // one has to replace all that it showed.
    fixture.componentRef.setInput('jobHistory', history({ remark: 'From the office' }));
    await fixture.whenStable();
    const registered = history({
      resources: [
        { resourceNo: '1', manhour: 2.5 },
        { resourceNo: '2', manhour: 1 },
        { resourceNo: '1', manhour: 8, deleted: true },
      ],
      responses: [{ text: 'New seal' }, { deleted: true }],
      items: [{ quantity: 0.1 }, { quantity: 0.2 }, { quantity: 5, deleted: true }],
    });
    // The user's hours are the 2.5 of resource '1', as the 8 are deleted and resource '2' is
    // somebody else, who still counts among the two resources. The amounts 0.1 and 0.2 add up to
    // 0.30 once formatted.
    await show(registered, ['2 h 30 m|2|Time used', '|1|Remarks', '|0.30|Items']);
  });
});
