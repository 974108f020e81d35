import { ChangeDetectionStrategy, Component, inject, type OnInit, signal } from '@angular/core';
import {
  IonCard,
  IonCardContent,
  IonCardHeader,
  IonCardTitle,
  IonContent,
  IonHeader,
  IonListHeader,
  IonRouterOutlet,
} from '@ionic/angular';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import { UnitService } from '@/shared/unit/services/unit.service';
import { NavigationService } from '@/tools/navigation.service';

/** Its length tells nothing about the password. */
const MASK = '*'.repeat(8);

interface Card {
  title: string;
  rows: [name: string, value: unknown][];
}

/** What a developer needs to know of a device that misbehaves. Only its address leads here. */
@Component({
  selector: 'dump-page',
  imports: [
    IonCard,
    IonCardContent,
    IonCardHeader,
    IonCardTitle,
    IonContent,
    IonHeader,
    IonListHeader,
    ToolbarComponent,
  ],
  template: `
    <ion-header>
      <oxa-toolbar title="Developer Information" [showBackButton]="true" (back)="goBack()" />
    </ion-header>
    <ion-content>
      @if (dataAvailable()) {
        <ion-list-header>Selected Unit: {{ unitNo() }}</ion-list-header>
        @for (card of cards(); track card.title) {
          <ion-card>
            <ion-card-header>
              <ion-card-title>{{ card.title }}</ion-card-title>
            </ion-card-header>
            <ion-card-content>
              @for (row of card.rows; track row[0]) {
                <p>{{ row[0] }}: {{ row[1] }}</p>
              }
            </ion-card-content>
          </ion-card>
        }
      }
    </ion-content>
  `,
  styles: `
    p {
      font-size: 1rem;
      overflow-wrap: anywhere;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DumpPage implements OnInit {
  protected readonly dataAvailable = signal(false);
  protected readonly unitNo = signal<string | null | undefined>(undefined);
  protected readonly cards = signal<Card[]>([]);

  private readonly units = inject(UnitService);
  private readonly settings = inject(GlobalSettingsBase);
  private readonly navigation = inject(NavigationService);
  private readonly pane = inject(IonRouterOutlet, { optional: true });

  async ngOnInit(): Promise<void> {
    const { guid, unitNo } = await this.units.getSelectedUnit();
    const options = await this.settings.getOptions(guid);
    const license = await this.settings.getLicense();
    const connection = await this.settings.getDatabaseSettings();
    this.unitNo.set(unitNo);
    this.cards.set([
      createCard(
        'Database Settings',
        { ...connection, password: connection?.password ? MASK : '' },
        ['serverAddress', 'login', 'password', 'useHttps'],
      ),
      createCard('License', license, ['kolvaneVersion', 'fleetManagementRole']),
      createCard('Options', options, [
        'unitGuid',
        'jobNameMandatory',
        'responsibleMandatoryOnJob',
        'jobGroupMandatory',
        'resourcesMandatory',
        'hideUsersAndUserGroupsAsResources',
        'messageExpectedFaultMandatory',
        'jobHistoryRemarkMandatory',
        'resourceMandatoryJobHistory',
        'registerHoursOverDays',
      ]),
    ]);
    this.dataAvailable.set(true);
  }

  protected goBack() {
    if (this.pane?.canGoBack()) this.navigation.GoBack();
    else void this.navigation.NavigateSideMenu('Settings');
  }
}

function createCard<T extends object>(
  title: string,
  record: T | undefined,
  names: (keyof T & string)[],
): Card {
  return { title, rows: names.map((name) => [name, record?.[name]]) };
}
