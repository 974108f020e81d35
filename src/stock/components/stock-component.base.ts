import { Directive, inject, input } from '@angular/core';
import { PlatformService } from '@/shared/services/platform.service';

/** What the pages for an item at a place have in common. */
@Directive()
export abstract class StockBaseComponent {
  // From the route.
  readonly itemGuid = input.required<string>();
  readonly warehouseGuid = input.required<string>();
  readonly itemLocationGuid = input.required({
    transform: (guid: string) => (guid === 'null' ? null : guid),
  });

  protected readonly isPhone = inject(PlatformService).isPhone();
}
