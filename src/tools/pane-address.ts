import type { UrlTree } from '@angular/router';

/** The list pane and the detail pane, by the names of their router outlets. */
export type Pane = 'sidemenu' | 'main';

/** The path that shows the placeholder page in either pane. */
export const PLACEHOLDER_PATH = 'root';

/**
 * An address that names both panes. A pane that an address leaves out would lose its screen,
 * so nothing in the app navigates to half an address.
 */
export function paneAddress(main: string, sidemenu: string): string {
  return `/(main:${main}//sidemenu:${sidemenu})`;
}

/** What a pane shows in the given address, ready to be put into another address. */
export function pathOfPane(address: UrlTree, pane: Pane): string | undefined {
  const segments = address.root.children[pane]?.segments ?? [];
  return segments.length > 0 ? segments.map(String).join('/') : undefined;
}
