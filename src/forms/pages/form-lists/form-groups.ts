import { OverviewFilterType } from '@/shared/model/types';

/** In the order of the menu. The names are those of their texts and pictures. */
export const GROUPS = [
  { filter: OverviewFilterType.InProgress, name: 'InProgress' },
  { filter: OverviewFilterType.Draft, name: 'Draft' },
  { filter: OverviewFilterType.Rejected, name: 'Rejected' },
  { filter: OverviewFilterType.Submitted, name: 'Submitted' },
] as const;
