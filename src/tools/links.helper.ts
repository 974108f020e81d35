import { isNullOrUndefined } from './values';

/** A hypermedia link as the server's objects carry it in their list `links`. */
export interface HypermediaLink {
  key?: string | null;
  url: string;
}

export function getReferenceLink(
  links: readonly HypermediaLink[] | null | undefined,
  key: string | null | undefined,
): HypermediaLink | undefined {
  if (isNullOrUndefined(key)) return undefined;
  return links?.find((link) => link?.key?.toLowerCase() === key.toLowerCase());
}
