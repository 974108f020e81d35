import type { Screen } from './pane-routes';

const search = () =>
  import('@/components/move-component-search/move-component-search.component').then(
    (m) => m.MoveComponentSearchComponent,
  );

export const componentScreens: readonly Screen[] = [
  { path: 'MoveComponentSearch', load: search },
  {
    path: 'MoveComponentSearch/:componentGuid',
    load: () =>
      import('@/components/component-detail/component-detail.component').then(
        (m) => m.ComponentDetailComponent,
      ),
  },
  {
    path: 'MoveComponentSearch/:componentGuid/ParentComponent/:parentComponentGuid',
    load: () =>
      import('@/components/move-component/move-component.component').then(
        (m) => m.MoveComponentComponent,
      ),
  },
  {
    path: 'MoveComponentSearch/:componentGuid/ParentComponent/:parentComponentGuid/Search',
    load: search,
  },
];
