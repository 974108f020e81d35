import { TestBed } from '@angular/core/testing';
import { JobGroupDatabaseService } from '@/job/jobGroup/services/job-group-database.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { openTestDatabase } from '@/testing/test-database';
import { where } from '@/tools/database/sql';
import type { JobTemplateEntity } from '../model/job-template.entity';
import { JobTemplateDatabaseService } from './job-template-database.service';

let templates: JobTemplateDatabaseService;
let jobGroups: JobGroupDatabaseService;

beforeEach(async () => {
  await openTestDatabase();
  templates = TestBed.inject(JobTemplateDatabaseService);
  jobGroups = TestBed.inject(JobGroupDatabaseService);
  await jobGroups.updateOrInsertEntities([
    { guid: 'B', unitGuid: 'unit', jobGroupNo: '2', name: 'Safety' },
    { guid: 'A', unitGuid: 'unit', jobGroupNo: '1', name: 'safety drill', deleted: true },
    { guid: 'C', unitGuid: 'other', jobGroupNo: '3', name: 'Safety' },
  ]);
  await templates.updateOrInsertEntities([
    {
      guid: 'overhaul',
      unitGuid: 'unit',
      templateNo: 'T1',
      templateName: 'Pump overhaul',
      componentTypeNos: '112,7',
      jobGroups: [
        { guid: 'known', jobTemplateGuid: 'overhaul', guidForReferencedObject: 'A' },
        { guid: 'unknown', jobTemplateGuid: 'overhaul', guidForReferencedObject: 'hidden' },
      ],
    },
    { guid: 'elsewhere', unitGuid: 'other', templateNo: 'T2', componentTypeNos: '12' },
  ] as JobTemplateEntity[]);
});

afterEach(() => BaseDatabaseEntity.connection.destroy());

it.each([
  ['', '12', 1],
  ['overhaul t1', '7', 1],
  ['valve', '7', 0],
  ['', undefined, 0],
  ['', '', 0],
  ['', '9', 0],
])('finds templates by <%s> for the component type %s', async (text, type, expected) => {
  expect(await templates.searchForJobTemplates(text, type, 'unit')).toHaveLength(expected);
  expect(await templates.searchForJobTemplatesCount(text, type, 'unit')).toBe(expected);
});

it('loads a template with the job groups that the device has', async () => {
  const { jobGroups: links } = (await templates.getByGuidComplete('overhaul'))!;
  expect(links!.map(({ jobGroup }) => jobGroup?.jobGroupNo)).toEqual(['1', undefined]);
});

it.each([
  ['SAFE', ['A', 'B']],
  ['b', ['B']],
  ['2', ['B']],
])(
  'picks the job groups of a unit by <%s>, in the order of their numbers',
  async (text, expected) => {
    const ofUnit = where('jobGroup.unitGuid = :unitGuid', { unitGuid: 'unit' });
    const found = await jobGroups.searchLike(text, ofUnit);
    expect(found.map(({ guid }) => guid)).toEqual(expected);
  },
);
