import {
  ChangeDetectionStrategy,
  Component,
  inject,
  LOCALE_ID,
  type OnInit,
  signal,
} from '@angular/core';
import { DomSanitizer, type SafeHtml } from '@angular/platform-browser';
import { IonButton, IonSpinner } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { GeoLocationHelper } from '@/shared/services/geo-location-helper';
import { PlatformService } from '@/shared/services/platform.service';
import { goBackWithBackButton } from '@/tools/back-button';
import { NavigationService } from '@/tools/navigation.service';
import { ShowJobsOnMapState } from '../../model/show-jobs-on-map-state';
import { JobListService } from '../../services/job-list.service';
import { ShowJobsOnMapTemplateService } from '../../services/show-jobs-on-map-template.service';
import { createMapPage, type DeviceOnMap } from './map-page';

/** A position that is half a minute old will do. */
const MAXIMUM_AGE = 30_000;
const TIMEOUT = 10_000;

/** The jobs of a list on the server's map. */
@Component({
  selector: 'show-jobs-on-map',
  imports: [IonButton, IonSpinner, TranslatePipe],
  templateUrl: './show-jobs-on-map.component.html',
  styleUrl: './show-jobs-on-map.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShowJobsOnMapComponent implements OnInit {
  private readonly templates = inject(ShowJobsOnMapTemplateService);
  private readonly jobLists = inject(JobListService);
  private readonly navigation = inject(NavigationService);
  private readonly geoLocation = inject(GeoLocationHelper);
  private readonly platform = inject(PlatformService);
  private readonly translate = inject(TranslateService);
  private readonly sanitizer = inject(DomSanitizer);
  private readonly locale = inject(LOCALE_ID);

  protected readonly loading = signal(true);
  protected readonly page = signal<SafeHtml | undefined>(undefined);

  private readonly showJobsOnMapState = this.takeState();

  constructor() {
    goBackWithBackButton(
      () => true,
      () => this.onCloseMapClicked(),
    );
  }

  async ngOnInit(): Promise<void> {
    const stored = this.showJobsOnMapState && (await this.templates.getShowJobsOnMapTemplate());
    if (this.showJobsOnMapState && stored?.template) {
      const page = createMapPage(stored.template, {
        jobs: this.showJobsOnMapState.jobs,
        brand: this.translate.instant('Branding'),
        locale: this.locale,
        device: await this.findDevice(this.showJobsOnMapState.distanceRadius),
      });
      // The frame keeps it away from the app, whatever the page does.
      this.page.set(this.sanitizer.bypassSecurityTrustHtml(page));
    }
    this.loading.set(false);
  }

  protected onCloseMapClicked(): void {
    const jobListGuid = this.showJobsOnMapState?.jobListGuid;
    if (!this.platform.isPhone() || !jobListGuid) return this.navigation.GoBack(this);
    const isNearby = jobListGuid === this.jobLists.nearbyJobsVirtualListGuid;
    void this.navigation.NavigateSideMenu(`${isNearby ? 'JobLists' : 'JobList'}/${jobListGuid}`);
  }

  /** Without a position the map shows the jobs all the same. */
  private async findDevice(radius: number | undefined): Promise<DeviceOnMap | undefined> {
    if (!radius) return undefined;
    try {
      const position = await this.geoLocation.getCoordinates(undefined, MAXIMUM_AGE, TIMEOUT);
      return { position, radius, fillColor: readPrimaryColor() };
    } catch {
      return undefined;
    }
  }

  private takeState(): ShowJobsOnMapState | undefined {
    const state = this.navigation.state.pop();
    return state instanceof ShowJobsOnMapState ? state : undefined;
  }
}

function readPrimaryColor(): string {
  return getComputedStyle(document.documentElement).getPropertyValue('--ion-color-primary').trim();
}
