import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { locationSharp } from 'ionicons/icons';
import { OxaChipComponent } from '@/shared/components/oxa-chip.component';
import { FormatComponentStructurePipe } from '@/shared/pipes/component-structure.pipe';
import { DateTextPipe } from '@/shared/pipes/date-text.pipe';
import { EnumValuePipe } from '@/shared/pipes/enum-value.pipe';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { GeoLocationHelper } from '@/shared/services/geo-location-helper';
import { isNullOrUndefined } from '@/tools/values';
import type { JobRow } from '../../model/job.entity';

/**
 * One job as a row. Long lists make and drop these while the user scrolls, so it is plain markup:
 * a row of Ionic's would take its height only some time after it has been drawn.
 */
@Component({
  selector: 'job-thumbnail',
  imports: [
    DateTextPipe,
    EnumValuePipe,
    FormatComponentStructurePipe,
    IonIcon,
    NoNamePipe,
    OxaChipComponent,
    TranslatePipe,
  ],
  templateUrl: './job-thumbnail.component.html',
  styleUrl: './job-thumbnail.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobThumbnail {
  readonly job = input.required<JobRow>();
  /** The row is marked when it shows this job. */
  readonly currentJobGuid = input<string>();
  readonly showDistance = input(true);
  readonly showBarricaded = input(false);

  readonly jobClicked = output<JobRow>();

  protected readonly icons = { location: locationSharp };
  protected readonly distance = computed(() => {
    const { pointDistance } = this.job();
    return this.showDistance() && !isNullOrUndefined(pointDistance)
      ? this.geoLocation.getFormattedPointDistance(pointDistance)
      : undefined;
  });
  protected readonly isBarricaded = computed(
    () => this.showBarricaded() && !isNullOrUndefined(this.job().componentBarricaded),
  );

  private readonly geoLocation = inject(GeoLocationHelper);
}
