import type { Type } from '@angular/core';
import type { Route, Routes } from '@angular/router';
import { NEW_JOB_PATH } from '@/job/Job/model/new-job-path';
import { askBeforeLeaving } from '@/tools/deactivate.guard';
import type { Pane } from '@/tools/pane-address';

/** A screen and the path that opens it. */
export interface Screen {
  path: string;
  /** Loads the screen when it is first opened. */
  load: () => Promise<Type<unknown>>;
  /** `list`: the screen only ever stands in the list pane. Otherwise it opens in either pane. */
  only?: 'list' | 'detail';
  /**
   * The screen can refuse to be left: `always`, or only `in detail pane` (on a phone such a
   * screen is a part of the one that opened it, which is guarded itself).
   */
  guarded?: 'always' | 'in detail pane';
}

/** What tablets and desktop browsers show in the detail pane. */
export function detailRoutes(screens: readonly Screen[]): Routes {
  return screens
    .filter((screen) => screen.only !== 'list')
    .map((screen) => toRoute(screen, 'main', screen.guarded !== undefined));
}

/** What the list pane shows: the lists, and on a phone every screen. */
export function listRoutes(screens: readonly Screen[]): Routes {
  return screens
    .filter((screen) => screen.only !== 'detail')
    .map((screen) => toRoute(screen, 'sidemenu', screen.guarded === 'always'));
}

function toRoute({ path, load }: Screen, outlet: Pane, guarded: boolean): Route {
  return {
    path,
    outlet,
    loadComponent: load,
    data: { createMode: path.startsWith(NEW_JOB_PATH) },
    ...(guarded && { canDeactivate: [askBeforeLeaving] }),
  };
}
