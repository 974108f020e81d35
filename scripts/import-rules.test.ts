import assert from 'node:assert/strict';
import { test } from 'node:test';
import { findFaults } from './import-rules.ts';

const sound = {
  'src/job/components/job.component.ts': `import { JobService } from '../services/job.service';`,
  'src/job/services/job.service.ts':
    `import { JobDatabaseService } from './job-database.service';\n` +
    `import type { JobComponent } from '../components/job.component';`,
  'src/job/services/job-database.service.ts': `import { where } from '@/tools/database/sql';`,
  'src/job/services/list-database.service.ts': `import { JobDatabaseService } from './job-database.service';`,
  'src/stock/services/stock.service.ts': `import { JobService } from '@/job/services/job.service';`,
  'src/tools/database/sql.ts': '',
};

const broken: [rule: string, file: string, text: string, fault: RegExp][] = [
  [
    'a screen calls services only',
    'src/job/components/job.component.ts',
    `import { JobDatabaseService } from '../services/job-database.service';`,
    /job\.component\.ts is a screen and imports .*job-database\.service\.ts/,
  ],
  [
    'a screen reaches for no connection',
    'src/job/components/job.component.ts',
    `inject(JobService).databaseServiceExposed().getAll();`,
    /job\.component\.ts reaches into the database/,
  ],
  [
    'a service imports no screen',
    'src/job/services/job.service.ts',
    `import { JobComponent } from '../components/job.component';`,
    /job\.service\.ts is a service and imports the screen/,
  ],
  [
    "an area never touches another area's tables",
    'src/stock/services/stock.service.ts',
    `import { JobDatabaseService } from '../../job/services/job-database.service';`,
    /stock\.service\.ts imports .* of another area/,
  ],
  [
    'there are no circles',
    'src/job/services/job-database.service.ts',
    `export { JobService } from './job.service';`,
    /import each other.*job\.service\.ts/,
  ],
];

test('sound imports pass', () => {
  assert.deepEqual(findFaults(new Map(Object.entries(sound))), []);
});

for (const [rule, file, text, fault] of broken) {
  test(`${rule}: the check fails when that is broken`, () => {
    const faults = findFaults(new Map(Object.entries({ ...sound, [file]: text })));
    assert.ok(
      faults.some((each) => fault.test(each)),
      faults.join('\n'),
    );
  });
}
