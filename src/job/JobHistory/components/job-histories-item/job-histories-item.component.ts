import {
  ChangeDetectionStrategy,
  Component,
  effect,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { IonBadge, IonItem, IonLabel, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { PlatformService } from '@/shared/services/platform.service';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { LatestLoad } from '@/tools/latest-load';
import { type HistoryOwner, JobHistoryViewService } from '../../services/job-history-view.service';

/** The way to the finished job histories, with their number. Both need the server. */
@Component({
  selector: 'job-histories-item',
  imports: [IonBadge, IonItem, IonLabel, IonSpinner, TranslatePipe],
  template: `
    <ion-item
      button
      [detail]="true"
      [disabled]="jobHistoryCount() === 0 || !platform.isOnline()"
      (click)="selected.emit()"
    >
      <ion-label class="ion-text-wrap">
        {{ 'JobHistory.JobHistories' | translate }}
        @if (!platform.isOnline()) {
          <p>{{ 'JobHistory.NeedsConnection' | translate }}</p>
        }
      </ion-label>
      @if (isLoading()) {
        <ion-spinner slot="end" aria-hidden="true" />
      } @else if (platform.isOnline()) {
        <ion-badge slot="end">{{ jobHistoryCount() }}</ion-badge>
      }
    </ion-item>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistoriesItemComponent {
  readonly owner = input.required<HistoryOwner>();

  readonly selected = output<void>();

  protected readonly jobHistoryCount = signal(0);
  protected readonly isLoading = signal(false);

  private readonly histories = inject(JobHistoryViewService);
  protected readonly platform = inject(PlatformService);
  private readonly userRights = inject(UserRightService);
  private readonly counting = new LatestLoad();

  constructor() {
    effect(() => {
      const owner = this.owner();
      // What was done on a component belongs to what everybody may know of it.
      const isAllowed = !('jobNo' in owner) || this.userRights.haveJobHistoryUserRights();
      if (this.platform.isOnline() && isAllowed) void this.getJobHistoryCountFromApi(owner);
    });
  }

  private async getJobHistoryCountFromApi(owner: HistoryOwner): Promise<void> {
    this.isLoading.set(true);
    // Without an answer there is nothing to open, and the screen has more to show than this.
    const counted = () => this.histories.getCount(owner).catch(() => this.jobHistoryCount());
    await this.counting.run(counted, (count) => {
      this.jobHistoryCount.set(count);
      this.isLoading.set(false);
    });
  }
}
