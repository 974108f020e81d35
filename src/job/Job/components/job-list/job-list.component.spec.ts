import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { OxaSearchBarComponent } from '@/shared/components/oxa-searchbar.component';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { EventsService } from '@/shared/services/events.service';
import { createTestApp } from '@/testing/test-app';
import { EventTopic } from '@/tools/event-topics';
import { query } from '@/testing/test-database';
import { JobListComponent } from './job-list.component';

it('keeps to the text in the search box when the jobs have changed', async () => {
  await createTestApp();
  const addJob = async (name: string) => {
    await query(`INSERT INTO job (guid, jobNo, name) VALUES ('${name}', '1', '${name}')`);
    await query(
      `INSERT INTO job_job_lists_job_list (jobGuid, jobListGuid) VALUES ('${name}', 'l')`,
    );
  };
  await query(`INSERT INTO jobList (guid, name) VALUES ('l', 'Deck')`);
  await addJob('pump 1');
  await addJob('crane');

  const fixture = TestBed.createComponent(JobListComponent);
  fixture.componentRef.setInput('jobListGuid', 'l');
  fixture.componentInstance.ionViewWillEnter();
  const shows = (count: number) =>
    vi.waitFor(() =>
      expect((fixture.nativeElement as HTMLElement).textContent).toContain(`Results: ${count}`),
    );
  await shows(2);
  const box = fixture.debugElement.query(By.directive(OxaSearchBarComponent))
    .componentInstance as OxaSearchBarComponent;
  box.doSearch.emit('pump');
  await shows(1);

  await addJob('pump 2');
  await addJob('winch');
  TestBed.inject(EventsService).publish(EventTopic.RefreshLeftPanel);
  await shows(2);
  box.clear.emit();
  await shows(4);
  await BaseDatabaseEntity.connection.destroy();
});
