import {
  ChangeDetectionStrategy,
  Component,
  inject,
  input,
  type OnInit,
  signal,
} from '@angular/core';
import {
  IonButton,
  IonContent,
  IonFooter,
  IonHeader,
  IonIcon,
  IonItem,
  IonLabel,
  IonToolbar,
} from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { isUnanswered } from '@/errors/http-error';
import { NewJobEntry } from '@/job/Job/components/create-job/new-job-entry';
import type { ComponentEntity } from '@/job/component/model/component.entity';
import { ComponentService } from '@/job/component/services/component.service';
import { JobHistoriesItemComponent } from '@/job/JobHistory/components/job-histories-item/job-histories-item.component';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { PlatformService } from '@/shared/services/platform.service';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { NavigationService } from '@/tools/navigation.service';

/** One component: where it stands, what was done on it, and the way to a job on it or to another place. */
@Component({
  selector: 'component-detail',
  imports: [
    IonButton,
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonItem,
    IonLabel,
    IonToolbar,
    JobHistoriesItemComponent,
    NoNamePipe,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './component-detail.component.html',
  styleUrl: './component-detail.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ComponentDetailComponent implements OnInit {
  /** From the route. */
  readonly componentGuid = input.required<string>();

  private readonly components = inject(ComponentService);
  private readonly newJobs = inject(NewJobEntry);
  private readonly navigation = inject(NavigationService);
  private readonly platform = inject(PlatformService);
  private readonly userRights = inject(UserRightService);

  protected readonly isPhone = this.platform.isPhone();
  protected readonly showCreateJob = this.newJobs.checkForJobCreateUserRights();
  protected readonly showMoveComponent = this.userRights.haveCompoentUpdateRights();

  /** Null when it is not on the device. */
  protected readonly component = signal<ComponentEntity | null | undefined>(undefined);
  /** Whether the server knows it: a component is moved there. */
  protected readonly enableButtons = signal(false);
  protected readonly needsConnection = signal(false);

  async ngOnInit() {
    const component = await this.components.getByGuid(this.componentGuid());
    this.component.set(component ?? null);
    if (!component) return;
    await this.askServer(component);
  }

  protected createJob(component: ComponentEntity) {
    return this.newJobs.showCreateJobDialog(component);
  }

  protected open(page: string) {
    return this.navigation.NavigateMain(`MoveComponentSearch/${this.componentGuid()}/${page}`);
  }

  protected goBack() {
    return this.navigation.NavigateMain('MoveComponentSearch');
  }

  private async askServer(component: ComponentEntity) {
    try {
      await this.components.confirm(component);
      this.enableButtons.set(true);
    } catch (error) {
      this.needsConnection.set(isUnanswered(error));
    }
  }
}
