import type { Devices } from '../device.ts';
import { median, type Report } from '../figures.ts';

export async function measureForms(report: Report, { large, small }: Devices): Promise<void> {
  // With little else on the device: what the browser needs to save its database is not the form's.
  const pauses: number[] = [];
  await report.compare({
    what: 'Opening a form: 300 fields, a table of 200 rows',
    against: 'one of 2 fields',
    allowed: 3,
    async ours() {
      await small.call('forms.prepareForm', 'F-13');
      const seconds = await small.seconds('forms.openForm');
      const inField = await small.call<number>('forms.typeInto', 'form-field');
      await small.call('forms.openTable');
      const inTable = await small.call<number>('forms.typeInto', 'form-table-cell');
      pauses.push(Math.max(inField, inTable));
      return seconds;
    },
    async floor() {
      await small.call('forms.prepareForm', 'F-40');
      return small.seconds('forms.openForm');
    },
  });
  report.count('  typing there, longest time without a frame, ms', median(pauses), 100);
  await report.compare({
    what: 'Opening the list of 2,000 forms',
    against: 'that of 20',
    allowed: 3,
    ours: () => large.seconds('forms.openList'),
    floor: () => small.seconds('forms.openList'),
  });
}
