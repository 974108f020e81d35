import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import {
  IonContent,
  IonHeader,
  IonItem,
  IonLabel,
  IonList,
  IonListHeader,
  IonNote,
} from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { EnvironmentService } from '@/shared/services/environment.service';
import { PlatformService } from '@/shared/services/platform.service';
import { openInApp } from '@/tools/device/open-address';
import { NavigationService } from '@/tools/navigation.service';
import { DeveloperSectionComponent } from './developer-section.component';

/** The licences of all that the built app contains. */
const LICENSES = [
  { name: 'MIT', address: 'https://opensource.org/license/mit' },
  { name: 'Apache 2.0', address: 'https://www.apache.org/licenses/LICENSE-2.0' },
  { name: 'MPL 2.0', address: 'https://www.mozilla.org/MPL/2.0/' },
  { name: 'BSD 3-Clause', address: 'https://opensource.org/license/bsd-3-clause' },
  { name: '0BSD', address: 'https://opensource.org/license/0bsd' },
  { name: 'ISC', address: 'https://opensource.org/license/isc-license-txt' },
];

@Component({
  selector: 'about-page',
  imports: [
    DeveloperSectionComponent,
    IonContent,
    IonHeader,
    IonItem,
    IonLabel,
    IonList,
    IonListHeader,
    IonNote,
    ToolbarComponent,
    TranslatePipe,
  ],
  template: `
    <ion-header>
      <oxa-toolbar
        [title]="'Settings.About' | translate"
        [showBackButton]="isPhone"
        (back)="goBack()"
      />
    </ion-header>
    <ion-content>
      <ion-list>
        <ion-list-header>{{ 'About.SystemInformation' | translate }}</ion-list-header>
        @for (fact of facts; track fact.label) {
          <ion-item class="action">
            <ion-label>{{ fact.label | translate }}:</ion-label>
            <ion-note slot="end">{{ fact.value }}</ion-note>
          </ion-item>
        }
        <ion-list-header>{{ 'About.LicenseInformation' | translate }}</ion-list-header>
        @for (license of licenses; track license.name) {
          <ion-item class="action" button [detail]="false" (click)="gotoLink(license.address)">
            <ion-label>{{ license.name }}</ion-label>
            <ion-note slot="end" class="link">{{ 'About.OpenLink' | translate }}</ion-note>
          </ion-item>
        }
      </ion-list>
      @if (showDebug) {
        <ion-list-header />
        <developer-section />
      }
    </ion-content>
  `,
  styles: `
    .link {
      color: var(--link);
      font-weight: 600;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AboutPage {
  private readonly environment = inject(EnvironmentService);
  private readonly platform = inject(PlatformService);
  private readonly navigation = inject(NavigationService);

  protected readonly showDebug = this.platform.isDesktop();
  protected readonly isPhone = this.platform.isPhone();
  protected readonly licenses = LICENSES;
  protected readonly facts = [
    { label: 'About.AppVersion', value: this.environment.appVersion },
    { label: 'About.PlatformVersion', value: this.environment.platformVersion },
    { label: 'About.KolvaneVersion', value: this.environment.kolvaneVersion },
  ];

  protected goBack() {
    void this.navigation.NavigateSideMenu('Settings');
  }

  protected gotoLink(address: string) {
    void openInApp(address);
  }
}
