import { TestBed } from '@angular/core/testing';
import type { InstallationSettings } from '../../sandbox/installation.ts';
import type { Sandbox } from '../../sandbox/server.ts';
import { ChangesService } from '@/shared/changeLog/services/changes.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { query } from './test-database';
import { workMeanwhile } from './test-engineer';
import { becomeQuiet, runToEnd, sendRealFiles, setUpPhone, takeImage } from './test-phone';
import { startTestDevice, startTestServer } from './test-server';
import { works } from './works';

/** A server, and a user, other than usual. */
export interface Office extends Partial<InstallationSettings> {
  withheldRights?: string[];
}

/** A day of work without a network, after which the engineer's phone can be brought to any office. */
export class PlayedDay {
  private constructor(
    readonly sandbox: Sandbox,
    private readonly atWork: Uint8Array,
  ) {}

  static async play(): Promise<PlayedDay> {
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    await sendRealFiles();
    const sandbox = await startTestServer();
    setUpOffice(sandbox, {});
    await setUpPhone();
    await becomeQuiet(sandbox);
    for (const work of works) await work.doOffline(sandbox.state);
    const day = new PlayedDay(sandbox, takeImage());
    await BaseDatabaseEntity.connection.destroy();
    return day;
  }

  /** The evening, again and again: the office is as it was, and the phone holds the day's work. */
  async begin(office: Office): Promise<void> {
    setUpOffice(this.sandbox, office);
    workMeanwhile(this.sandbox.state);
    await this.restart(this.atWork);
    // Settings lie apart from the database, and would tell of the runs of another evening.
    await TestBed.inject(LocalStorageService).setFailedRuns({});
  }

  async restart(image: Uint8Array): Promise<void> {
    await startTestDevice(this.sandbox, image);
  }

  /** Answers with what failed, and with nothing when the run has ended well. */
  run(): Promise<string | undefined> {
    return runToEnd(this.sandbox);
  }

  async correctWork(): Promise<void> {
    for (const work of works) await work.correct?.(this.sandbox.state);
  }

  /** The changes that wait, each with the word "refused" when it is marked. Forms have no mark of their own. */
  async readPending(): Promise<string[]> {
    const pending = await TestBed.inject(ChangesService).getUnsyncedChanges();
    return pending.map(({ changeType, changeDescription, changeObject }) => {
      const isMarked = !changeObject || changeObject.hasSyncErrors;
      return `${changeType} of ${changeDescription}${isMarked ? ', refused' : ''}`;
    });
  }

  /** What may have arrived all the same is taken back in the office first. Answers like `run`. */
  async giveUpRefused(): Promise<string | undefined> {
    await this.discardRefused();
    await this.run();
    await this.discardRefused();
    return this.run();
  }

  /** The user gives up what is marked as refused. */
  async discardRefused(): Promise<void> {
    const changes = TestBed.inject(ChangesService);
    for (;;) {
      const refused = (await changes.getUnsyncedChanges()).find(
        ({ changeObject }) => changeObject?.hasSyncErrors,
      );
      if (!refused) return;
      await changes.discard(refused.changeObject!);
    }
  }

  /** All that matters in the office and on the phone. */
  async describe(): Promise<string[]> {
    const office = works.flatMap((work) => work.describeOffice(this.sandbox.state));
    const tables = works.flatMap((work) => Object.entries(work.tables));
    const phone = await Promise.all(
      tables.map(async ([table, columns]) =>
        (await query(`SELECT ${columns} FROM ${table}`)).map(
          (row) => `${table} ${JSON.stringify(row)}`,
        ),
      ),
    );
    return [...(await this.readPending()).sort(), ...office.sort(), ...phone.flat().sort()];
  }

  close(): Promise<void> {
    return this.sandbox.close();
  }
}

function setUpOffice(sandbox: Sandbox, { withheldRights = [], ...settings }: Office): void {
  Object.assign(sandbox.state.settings, { version: '5.15.32', ownGuids: true }, settings);
  sandbox.reset();
  const [account] = sandbox.state.accounts;
  account.rights = account.rights.filter((right) => !withheldRights.includes(right));
  for (const work of works) work.prepareOffice?.(sandbox.state);
}

/** What differs between two descriptions, for a message: of long lines what surrounds the first difference. */
export function compare(result: string[], expected: string[]): string[] {
  if (result.join('\n') === expected.join('\n')) return [];
  const more = without(result, expected);
  const less = without(expected, result);
  const shorten = (line: string, others: string[]) => {
    const shared = Math.max(0, ...others.map((other) => countShared(line, other)));
    const start = Math.max(0, shared - 60);
    return `${line.slice(0, 50)} … ${line.slice(start, start + 200)}`;
  };
  return [
    ...more.map((line) => shorten(line, less)),
    'in place of',
    ...less.map((line) => shorten(line, more)),
  ];
}

/** What is there twice is taken away once for each time that the others have it. */
export function without(lines: readonly string[], others: readonly string[]): string[] {
  const left = [...others];
  return lines.filter((line) => {
    const index = left.indexOf(line);
    if (index >= 0) left.splice(index, 1);
    return index < 0;
  });
}

function countShared(a: string, b: string): number {
  const end = [...a].findIndex((character, index) => character !== b[index]);
  return end < 0 ? a.length : end;
}
