import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { EventsService } from '@/shared/services/events.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { EventTopic } from '@/tools/event-topics';
import { NavigationService } from '@/tools/navigation.service';
import { JobEntity } from '../model/job.entity';
import { JobCreatorService } from '../services/job-creator.service';
import { JobComponentBase } from './job-component.base';

@Component({
  template: `@if (dataAvailable()) {
      <h1>{{ title() }}</h1>
    }
    @if (multipleJobGroups()) {
      <h2>Job groups</h2>
    }
    <button (click)="open('Part')">open</button> <button (click)="goBack()">back</button>`,
})
class PartOfJobScreen extends JobComponentBase {
  onLoaded?: () => Promise<void>;

  protected override async afterJobLoaded() {
    await this.onLoaded?.();
  }
}

describe('a screen of a job', () => {
  let opened: string[];

  beforeEach(async () => {
    opened = [];
    await createTestApp();
    const navigation = TestBed.inject(NavigationService);
    vi.spyOn(navigation, 'NavigateMain').mockImplementation(async (path) => void opened.push(path));
    vi.spyOn(navigation, 'isMainAt').mockImplementation((path) => opened.at(-1)!.startsWith(path));
    await query(`INSERT INTO job (guid, jobNo, name) VALUES ('j', '7', 'Main'), ('r', '8', 'Sub')`);
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  const create = (inputs: object, onLoaded?: () => Promise<void>) => {
    const fixture = TestBed.createComponent(PartOfJobScreen);
    fixture.componentInstance.onLoaded = onLoaded;
    for (const [name, value] of Object.entries(inputs)) {
      fixture.componentRef.setInput(name, value);
    }
    const page = fixture.nativeElement as HTMLElement;
    return { fixture, page, title: () => page.querySelector('h1')?.textContent };
  };

  it.each([
    ['a stored job', { jobListGuid: 'l', jobGuid: 'j' }, '7 - Main', 'JobList/l/Job/j'],
    [
      'a related job',
      { jobListGuid: 'l', jobGuid: 'j', relatedJobGuid: 'r' },
      '8 - Sub',
      'JobList/l/Job/j/RelatedJobs/r',
    ],
    ['the job that is being made', { createMode: true }, 'Leak', 'JobLists/create'],
  ])('shows %s, and knows the way on and back', async (_, inputs, title, path) => {
    const creator = TestBed.inject(JobCreatorService);
    creator.setJobDraft(Object.assign(new JobEntity(), { guid: 'new', name: 'Leak' }));
    const screen = create(inputs);
    await vi.waitFor(() => expect(screen.title()).toBe(title));
    for (const button of screen.page.querySelectorAll('button')) {
      button.click();
      expect(await screen.fixture.componentInstance.canDeactivate()).toBe(true);
    }
    expect(opened).toEqual([`${path}/Part`, path]);
  });

  it('asks the unit of the job whether it has several job groups, whichever is chosen', async () => {
    await query(`INSERT INTO unit (guid, convertedToMultipleJobGroups, MarkedForSynchronization)
      VALUES ('ship', 1, 0), ('plant', 0, 1)`);
    await query(`UPDATE job SET unitGuid = CASE guid WHEN 'j' THEN 'ship' ELSE 'plant' END`);
    for (const [jobGuid, count] of [
      ['j', 1],
      ['r', 0],
    ]) {
      const screen = create({ jobGuid });
      await vi.waitFor(() => expect(screen.title()).toBeTruthy());
      expect(screen.page.querySelectorAll('h2')).toHaveLength(Number(count));
    }
  });

  it('reads the job once more when it was changed while it was being read', async () => {
    let isFirst = true;
    const screen = create({ jobGuid: 'j' }, async () => {
      if (!isFirst) return;
      isFirst = false;
      await query(`UPDATE job SET name = 'Changed'`);
      TestBed.inject(EventsService).publish(EventTopic.RefreshLeftPanel);
    });
    await vi.waitFor(() => expect(screen.title()).toBe('7 - Changed'));
  });
});
