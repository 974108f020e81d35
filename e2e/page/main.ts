import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { Router } from '@angular/router';
import { IonContent, IonHeader } from '@ionic/angular';
import { MyApp } from '@/app/app.component';
import { detailRoutes, listRoutes, type Screen } from '@/app/pane-routes';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { AlertService } from '@/shared/services/alert.service';
import { setUpDevice } from '@/testing/set-up-device';
import { NavigationService } from '@/tools/navigation.service';

/** A sheet of paper: something is written on it, and it may be left only with the user's consent. */
@Component({
  selector: 'paper-sheet',
  imports: [IonContent, IonHeader, ToolbarComponent],
  template: `
    <ion-header>
      <oxa-toolbar [title]="name()" [showBackButton]="true" (back)="navigation.GoBack()" />
    </ion-header>
    <ion-content>
      <label>Notes on {{ name() }} <textarea></textarea></label>
      <button (click)="navigation.NavigateForwardMain('Paper/' + next())">Next sheet</button>
      <button (click)="navigation.NavigateSideMenu('Settings')">Settings</button>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class PaperSheet {
  readonly name = input('');
  protected readonly next = computed(() => `${this.name()}, continued`);
  protected readonly navigation = inject(NavigationService);
  private readonly alerts = inject(AlertService);

  async canDeactivate(): Promise<boolean> {
    return !!(await this.alerts.showConfirmationDialog(this.name(), 'Leave it?'));
  }
}

const sheet: Screen = {
  path: 'Paper/:name',
  load: () => Promise.resolve(PaperSheet),
  guarded: 'always',
};

/** The app with one screen more, which is open from the start. */
async function start() {
  const { injector } = await bootstrapApplication(MyApp, setUpDevice);
  const router = injector.get(Router);
  router.resetConfig([...detailRoutes([sheet]), ...listRoutes([sheet]), ...router.config]);
  await injector.get(NavigationService).NavigateMain('Paper/Log');
}

void start();
