import { ChangeDetectionStrategy, Component, computed, ErrorHandler, inject } from '@angular/core';
import {
  IonIcon,
  IonItem,
  IonLabel,
  IonList,
  IonListHeader,
  LoadingController,
} from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { locate, map } from 'ionicons/icons';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { AlertService } from '@/shared/services/alert.service';
import { EventsService } from '@/shared/services/events.service';
import { GeoLocationHelper } from '@/shared/services/geo-location-helper';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { EventTopic } from '@/tools/event-topics';
import { noName } from '@/tools/record-texts';
import { isNullOrEmpty, isNullOrUndefined } from '@/tools/values';
import type { JobEntity } from '../../model/job.entity';
import { JobAlertService } from '../../services/job-alert.service';
import { JobComponentBase } from '../job-component.base';
import { JobPartComponent } from '../job-part/job-part.component';

type Owner = 'job' | 'component';

interface Position {
  latitude?: number | null;
  longitude?: number | null;
}

/** One position as the screen shows it. */
interface Section extends Position {
  owner: Owner;
  header: string;
  no?: string | null;
  name?: string | null;
  mayChange: boolean;
  useText: string;
  showText: string;
}

/** Where the job and its component are. Whoever stands there can take over the position of the device. */
@Component({
  selector: 'job-coordinates',
  imports: [
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    IonListHeader,
    JobPartComponent,
    NoNamePipe,
    TranslatePipe,
  ],
  templateUrl: './job-coordinates.component.html',
  styles: `
    .action ion-label,
    .action ion-icon[slot='start'] {
      color: var(--link);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobCoordinatesComponent extends JobComponentBase {
  private readonly jobAlerts = inject(JobAlertService);
  private readonly messages = inject(AlertService);
  private readonly overlays = inject(LoadingController);
  private readonly geoLocation = inject(GeoLocationHelper);
  private readonly userRights = inject(UserRightService);
  private readonly events = inject(EventsService);
  private readonly translate = inject(TranslateService);
  private readonly errors = inject(ErrorHandler);

  protected readonly icons = { locate, map };
  protected readonly sections = computed<Section[]>(() => {
    const job = this.job();
    if (!job) return [];
    const ofJob: Section = {
      ...getPosition(job, 'job'),
      owner: 'job',
      header: 'Job.JobCoordinates',
      no: job.jobNo,
      name: job.name,
      mayChange: this.userRights.hasUserRight('Job_Update'),
      useText: 'Job.UseCurrentLocationForJob',
      showText: 'Job.ShowJobOnMap',
    };
    const ofComponent: Section = {
      ...getPosition(job, 'component'),
      owner: 'component',
      header: 'Job.ComponentCoordinates',
      no: job.componentNo,
      name: job.componentName,
      mayChange: this.userRights.hasUserRight('Component_Update'),
      useText: 'Job.UseCurrentLocationForComponent',
      showText: 'Job.ShowComponentOnMap',
    };
    return isNullOrEmpty(job.componentGuid) ? [ofJob] : [ofJob, ofComponent];
  });

  /** As loaded or stored last. */
  private stored: Partial<Record<Owner, Position>> = {};

  /** What could not be stored at once is tried again; whatever becomes of it, the user may go. */
  override async canDeactivate(): Promise<boolean> {
    const job = this.job();
    if (job) await this.storeChanges(job).catch((error) => this.errors.handleError(error));
    return super.canDeactivate();
  }

  protected override afterJobLoaded() {
    const job = this.job();
    if (job)
      this.stored = { job: getPosition(job, 'job'), component: getPosition(job, 'component') };
  }

  protected useCurrentLocation(job: JobEntity, owner: Owner) {
    return this.alone(async () => {
      const [header, question] = [
        'Job.UseCurrentLocationConfirmationHeader',
        'Job.UseCurrentLocationConfirmation',
      ].map((key) => this.translate.instant(key) as string);
      if (!(await this.messages.showConfirmationDialog(header, question))) return;
      const position = await this.readPosition();
      if (!position) return;
      setPosition(job, owner, position);
      this.job.set(job);
      await this.storeChanges(job);
      // The lists show how far away a job is.
      if (owner === 'component') this.events.publish(EventTopic.RefreshLeftPanel);
      else if (!this.createMode()) this.events.publish(EventTopic.RefreshJob, job.guid);
    });
  }

  protected async showOnMap({ owner, latitude, longitude, no, name }: Section) {
    if (!isNullOrUndefined(latitude) && !isNullOrUndefined(longitude)) {
      return this.geoLocation.navigate(latitude, longitude, noName(no, name));
    }
    const alert =
      owner === 'job'
        ? await this.jobAlerts.createJobNeedCoordinatesToNavigate()
        : await this.jobAlerts.createComponentNeedCoordinatesToNavigate();
    await alert.present();
  }

  /** Nothing when it cannot be had; the user has read why. */
  private async readPosition(): Promise<Position | undefined> {
    const message = this.translate.instant('General.PleaseWait') as string;
    try {
      return await this.geoLocation.getCoordinates(await this.overlays.create({ message }));
    } catch (error) {
      this.messages.showError(this.messages.describeFailure(error));
      return undefined;
    }
  }

  /** A draft is stored as a whole, when the user saves it. */
  private async storeChanges(job: JobEntity): Promise<void> {
    if (this.createMode()) return;
    if (this.hasChanged(job, 'job')) await this.jobService.updateJobGPSCoordinates(job);
    if (this.hasChanged(job, 'component')) await this.jobService.updateComponentGPSCoordinates(job);
    this.afterJobLoaded();
  }

  private hasChanged(job: JobEntity, owner: Owner): boolean {
    const [now, before] = [getPosition(job, owner), this.stored[owner]];
    return now.latitude != before?.latitude || now.longitude != before?.longitude;
  }
}

function getPosition(job: JobEntity, owner: Owner): Position {
  return owner === 'job'
    ? { latitude: job.gpsLatitude, longitude: job.gpsLongitude }
    : { latitude: job.componentGPSLatitude, longitude: job.componentGPSLongitude };
}

function setPosition(job: JobEntity, owner: Owner, { latitude, longitude }: Position): void {
  if (owner === 'job') Object.assign(job, { gpsLatitude: latitude, gpsLongitude: longitude });
  else {
    const place = { componentGPSLatitude: latitude, componentGPSLongitude: longitude };
    Object.assign(job, place, { movesComponent: true });
  }
}
