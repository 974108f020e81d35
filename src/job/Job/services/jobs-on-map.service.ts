import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AlertService } from '@/shared/services/alert.service';
import { NavigationService } from '@/tools/navigation.service';
import { format } from '@/tools/texts';
import type { ShowJobsOnMapState } from '../model/show-jobs-on-map-state';

/** Opens the jobs of a list on the map, as far as they have a place on it. */
@Injectable({ providedIn: 'root' })
export class JobsOnMapService {
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);
  private readonly navigation = inject(NavigationService);

  async show(state: ShowJobsOnMapState): Promise<void> {
    if (!(await this.validateForShowJobsOnMap(state))) return;
    this.navigation.state.push(state);
    // Each request opens a screen of its own.
    await this.navigation.NavigateMain(`JobList/ShowJobsOnMap/${Date.now()}`);
  }

  private async validateForShowJobsOnMap({ jobs }: ShowJobsOnMapState): Promise<boolean> {
    const count = jobs.filter((job) => job.hasCoordinates()).length;
    if (count === jobs.length) return count > 0;
    if (count === 0) {
      await this.alerts.showAlert(
        this.translate.instant('JobList.NoJobsWithGPSCoordinatesHeader'),
        this.translate.instant('JobList.NoJobsWithGPSCoordinates'),
      );
      return false;
    }
    const answer = await this.alerts.showConfirmationDialog(
      this.countText('JobList.SomeJobsWithoutGPSCoordinatesHeader', count),
      this.countText('JobList.SomeJobsWithoutGPSCoordinates', count),
      this.translate.instant('JobList.ShowMap'),
      this.translate.instant('General.Cancel'),
      'call-to-action-button',
      this.countText('JobList.SomeJobsWithoutGPSCoordinatesConfirmation', count),
    );
    return answer === true;
  }

  private countText(key: string, count: number): string {
    return format(this.translate.instant(key), [String(count)]);
  }
}
