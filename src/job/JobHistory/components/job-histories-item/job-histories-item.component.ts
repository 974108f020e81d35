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
import { isUnanswered } from '@/errors/http-error';
import { PlatformService } from '@/shared/services/platform.service';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { LatestLoad } from '@/tools/latest-load';
import { type HistoryOwner, JobHistoryViewService } from '../../services/job-history-view.service';

/** The way to the finished job histories, with their number. Both need the server. */
@Component({
  selector: 'job-histories-item',
  imports: [IonBadge, IonItem, IonLabel, IonSpinner, TranslatePipe],
  template: `
    <ion-item button [detail]="true" [disabled]="!jobHistoryCount()" (click)="selected.emit()">
      <ion-label class="ion-text-wrap">
        {{ 'JobHistory.JobHistories' | translate }}
        @if (needsConnection() && !isLoading()) {
          <p>{{ 'JobHistory.NeedsConnection' | translate }}</p>
        }
      </ion-label>
      @if (isLoading()) {
        <ion-spinner slot="end" aria-hidden="true" />
      } @else if (jobHistoryCount() !== undefined) {
        <ion-badge slot="end">{{ jobHistoryCount() }}</ion-badge>
      }
    </ion-item>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistoriesItemComponent {
  readonly owner = input.required<HistoryOwner>();

  readonly selected = output<void>();

  /** Only the server knows. Where it refuses to tell, a connection is not what is missing. */
  protected readonly jobHistoryCount = signal<number | undefined>(undefined);
  protected readonly needsConnection = signal(false);
  protected readonly isLoading = signal(false);

  private readonly histories = inject(JobHistoryViewService);
  private readonly platform = inject(PlatformService);
  private readonly userRights = inject(UserRightService);
  private readonly counting = new LatestLoad();

  constructor() {
    effect(() => void this.count(this.owner(), this.platform.isOnline()));
  }

  private async count(owner: HistoryOwner, isOnline: boolean): Promise<void> {
    // What was done on a component belongs to what everybody may know of it.
    const isAllowed = !('jobNo' in owner) || this.userRights.haveJobHistoryUserRights();
    this.isLoading.set(isOnline);
    await this.counting.run(
      async () => {
        if (!isOnline) return { needsConnection: true };
        try {
          return { count: isAllowed ? await this.histories.getCount(owner) : 0 };
        } catch (error) {
          return { needsConnection: isUnanswered(error) };
        }
      },
      ({ count, needsConnection = false }) => {
        this.jobHistoryCount.set(count);
        this.needsConnection.set(needsConnection);
        this.isLoading.set(false);
      },
    );
  }
}
