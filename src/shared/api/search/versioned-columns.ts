import { LicenseApiService } from '@/shared/license/services/license-api.service';
import { isVersionAtLeast } from '@/tools/versions';

/** Columns with the server version that first has them. */
export type VersionedColumns = readonly (readonly [since: string, columns: readonly string[]])[];

/** What the current server can be asked for; an unknown one has the oldest columns alone. */
export function columnsOfServer(columns: VersionedColumns): string[] {
  return columns.filter(([since]) => serverHas(since)).flatMap(([, names]) => names);
}

export function serverHas(since: string): boolean {
  return since === '' || isVersionAtLeast(LicenseApiService.API_VERSION, since);
}
