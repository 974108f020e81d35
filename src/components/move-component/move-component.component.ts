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
  IonListHeader,
  IonToolbar,
  LoadingController,
} from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { ComponentEntity } from '@/job/component/model/component.entity';
import { ComponentService } from '@/job/component/services/component.service';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { AlertService } from '@/shared/services/alert.service';
import { EventsService } from '@/shared/services/events.service';
import { PlatformService } from '@/shared/services/platform.service';
import { ToastService } from '@/shared/services/toast.service';
import { EventTopic } from '@/tools/event-topics';
import { NavigationService } from '@/tools/navigation.service';
import { OneAtATime } from '@/tools/one-at-a-time';
import { ComponentChoiceComponent } from '../component-choice/component-choice.component';

/** Puts a component under another one. The server decides, so this needs a connection. */
@Component({
  selector: 'move-component',
  imports: [
    ComponentChoiceComponent,
    IonButton,
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonItem,
    IonLabel,
    IonListHeader,
    IonToolbar,
    NoNamePipe,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './move-component.component.html',
  styles: `
    .failure {
      margin: 0;
      padding: 1rem var(--gap);
      color: var(--ion-color-danger);
      font-size: 1rem;
      font-weight: 600;
      white-space: pre-line;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MoveComponentComponent implements OnInit {
  /** From the route. */
  readonly componentGuid = input.required<string>();
  /** The new main component, or a text that names none. */
  readonly parentComponentGuid = input.required<string>();

  private readonly components = inject(ComponentService);
  private readonly navigation = inject(NavigationService);
  private readonly platform = inject(PlatformService);
  private readonly loading = inject(LoadingController);
  private readonly alerts = inject(AlertService);
  private readonly toasts = inject(ToastService);
  private readonly events = inject(EventsService);
  private readonly translate = inject(TranslateService);

  protected readonly component = signal<ComponentEntity | undefined>(undefined);
  protected readonly parentComponent = signal<ComponentEntity | undefined>(undefined);
  protected readonly errorMessage = signal('');
  private readonly moves = new OneAtATime();

  async ngOnInit() {
    const { components } = this;
    this.parentComponent.set(await components.getByGuid(this.parentComponentGuid()));
    this.component.set(await components.getByGuid(this.componentGuid()));
  }

  protected gotoComponent() {
    return this.open('/ParentComponent/null/Search');
  }

  protected goBack() {
    return this.open('');
  }

  protected moveComponent(component: ComponentEntity) {
    return this.moves.run(async () => {
      this.errorMessage.set('');
      if (!this.platform.isOnline())
        return this.errorMessage.set(this.text('MoveComponent.NeedsConnection'));
      const overlay = await this.loading.create({ message: this.text('General.PleaseWait') });
      await overlay.present();
      try {
        await this.components.moveComponent(component, this.parentComponent());
      } catch (error) {
        this.errorMessage.set(this.alerts.describeFailure(error));
        return;
      } finally {
        await overlay.dismiss();
      }
      await this.goBack();
      this.toasts.translateAndShow('MoveComponent.MoveComponentAlert');
      this.events.publish(EventTopic.RefreshLeftPanel);
    });
  }

  private open(page: string) {
    return this.navigation.NavigateMain(`MoveComponentSearch/${this.componentGuid()}${page}`);
  }

  private text(key: string): string {
    return this.translate.instant(key) as string;
  }
}
