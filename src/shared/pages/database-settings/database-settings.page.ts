import { NgTemplateOutlet } from '@angular/common';
import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import {
  IonButton,
  IonContent,
  IonHeader,
  IonInput,
  IonToggle,
  ModalController,
} from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { LogInFieldsComponent } from '@/shared/components/log-in-fields.component';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import type { DatabaseSettingsEntity } from '@/shared/database-settings/model/database-settings.entity';
import {
  ConnectionService,
  emptyConnection,
} from '@/shared/database-settings/services/connection.service';
import { SynchronizationType } from '@/shared/model/types';
import { NavigationService } from '@/tools/navigation.service';
import { SynchronizationPage } from '../synchronization/synchronization.page';

/** The connection to the server: entered in the first-run guide, only tested on its own page. */
@Component({
  selector: 'page-database-settings',
  imports: [
    IonButton,
    IonContent,
    IonHeader,
    IonInput,
    IonToggle,
    LogInFieldsComponent,
    NgTemplateOutlet,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './database-settings.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DatabaseSettingsPage {
  /** The router sets what its address lacks to `undefined`. */
  readonly QuickGuide = input(false, { transform: booleanAttribute });
  /** The guide goes on when the keyboard's return key says so. */
  readonly typed = output<void>();

  private readonly stored = signal<DatabaseSettingsEntity | undefined>(undefined);
  private readonly entries = signal<Partial<DatabaseSettingsEntity>>({});
  /** A stored password goes only where its owner has sent it: whoever leads elsewhere types one anew. */
  protected readonly databaseSettings = computed(() => {
    const stored = this.stored() ?? emptyConnection();
    const next = { ...stored, ...this.entries() };
    const leadsElsewhere =
      next.serverAddress !== stored.serverAddress || next.useHttps !== stored.useHttps;
    return leadsElsewhere ? { ...next, password: this.entries().password ?? '' } : next;
  });
  /** What is typed before the stored connection has been read would be lost, or stored beside it. */
  protected readonly readonly = computed(() => !this.QuickGuide() || !this.stored());

  private readonly connection = inject(ConnectionService);
  private readonly modals = inject(ModalController);
  private readonly navigation = inject(NavigationService);

  private readonly loading = this.load();

  /** Stores what was typed and tries the connection; true when the server let the user in. */
  async authenticate(): Promise<boolean> {
    await this.loading;
    if (this.QuickGuide()) await this.connection.save(this.databaseSettings());
    return SynchronizationPage.show(
      this.modals,
      this.QuickGuide() ? SynchronizationType.RetrieveUnits : SynchronizationType.TestConnection,
      null,
      // Whoever tests the connection wants to read how it went.
      this.QuickGuide(),
    );
  }

  protected onSubmit(event: Event) {
    event.preventDefault();
    if (this.QuickGuide()) this.typed.emit();
    else void this.authenticate();
  }

  protected change(entry: Partial<DatabaseSettingsEntity>) {
    this.entries.update((former) => ({ ...former, ...entry }));
  }

  protected goBack() {
    void this.navigation.NavigateSideMenu('Settings');
  }

  private async load() {
    this.stored.set(await this.connection.open());
  }
}
