import type { DatabaseSettingsEntity } from '@/shared/database-settings/model/database-settings.entity';
import type { LicenseEntity } from '@/shared/license/model/license.entity';
import type { OptionsEntity } from '@/shared/options/model/options.entity';
import type { UnitEntity } from '@/shared/unit/model/unit.entity';
import { isVersionAtLeast } from '@/tools/versions';

/** The one place to ask for the stored connection, the installation, the chosen unit and its options. */
export abstract class GlobalSettingsBase {
  /** Has the connection and the installation record read anew. */
  abstract reset(): void;
  /** The options of a record's unit, or of the chosen one for a record without any; the defaults when it has none. */
  abstract getOptions(unitGuid: string | null | undefined): Promise<OptionsEntity>;
  abstract getLicense(): Promise<LicenseEntity | undefined>;
  abstract getDatabaseSettings(): Promise<DatabaseSettingsEntity | undefined>;
  /** Without a chosen unit it is an empty record: one without a `guid`. */
  abstract getSelectedUnit(): Promise<UnitEntity>;

  /** Whether the server is of this version or a newer one. Unknown, it counts as the oldest. */
  async serverReaches(version: string): Promise<boolean> {
    return isVersionAtLeast((await this.getLicense())?.kolvaneVersion, version);
  }
}
