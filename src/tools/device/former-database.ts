import { CapacitorSQLite } from '@capacitor-community/sqlite';
import { Capacitor } from '@capacitor/core';
import { moveFile, moveOwnFile } from './files';

/** Folders in the words of @capacitor-community/sqlite. */
interface Place {
  former: string[];
  /** On an iPhone as capacitor.config.ts says. */
  now: string;
}

const onAndroid: Place = { former: ['default'], now: 'default' };
/** From the folder of the app's data. */
const ANDROID_FOLDER = '../databases';
const onIPhone: Place = {
  former: ['Library/LocalDatabase', 'default'],
  now: 'Library/CapacitorDatabase',
};

/**
 * Earlier releases kept the database under its bare name, and may have left unsent work in it. Where there is
 * no new one yet, it becomes the new one; when that fails nothing may be opened, or the next start would find
 * a new one and leave the old for ever.
 */
export async function takeOverFormerDatabase(name: string): Promise<void> {
  if ((await CapacitorSQLite.isDatabase({ database: name })).result) return;
  const isIPhone = Capacitor.getPlatform() === 'ios';
  const { former, now } = isIPhone ? onIPhone : onAndroid;
  for (const folderPath of former) {
    const files = await listFiles(folderPath);
    if (!files.includes(name)) continue;
    // What a process that ended had not brought to its end lies beside the database, which is damaged without it.
    for (const ending of ['-journal', '-wal'].filter((each) => files.includes(name + each))) {
      const [from, to] = [name + ending, `${name}SQLite.db${ending}`];
      if (isIPhone) await moveFile(await locate(folderPath, from), await locate(now, to));
      else await moveOwnFile(`${ANDROID_FOLDER}/${from}`, `${ANDROID_FOLDER}/${to}`);
    }
    await CapacitorSQLite.moveDatabasesAndAddSuffix({ folderPath, dbNameList: [name] });
    return;
  }
}

/** Workaround (@capacitor-community/sqlite 8.1): it fails where there are none. Without this, no new device starts. */
async function listFiles(folderPath: string): Promise<string[]> {
  const { values = [] } = await CapacitorSQLite.getMigratableDbList({ folderPath }).catch(() => ({
    values: [],
  }));
  return values as string[];
}

async function locate(path: string, database: string): Promise<string> {
  const { path: file } = await CapacitorSQLite.getNCDatabasePath({ path, database });
  return `file://${file}`;
}
