/*
 * Shows a translated note while `PlatformService` reports that the device is offline, and renders
 * nothing otherwise.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PlatformService } from '@/shared/services/platform.service';

/** Why the documents below cannot be opened now. */
@Component({
  selector: 'offline-hint',
  imports: [TranslatePipe],
  template: `
    @if (!platform.isOnline()) {
      <p>{{ 'Document.OfflineDownloadDocument' | translate }}</p>
    }
  `,
  styles: `
    p {
      margin: 0;
      padding: 0.75rem var(--gap);
      background: var(--highlight-soft);
      font-size: 1rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OfflineHintComponent {
  /**
   * Protected and not private, because the template reads it and Angular templates cannot reach
   * private members.
   */
  protected readonly platform = inject(PlatformService);
}
