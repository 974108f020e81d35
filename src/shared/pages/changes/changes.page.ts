import { DecimalPipe, NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import {
  type InfiniteScrollCustomEvent,
  IonBadge,
  IonContent,
  IonHeader,
  IonIcon,
  IonInfiniteScroll,
  IonInfiniteScrollContent,
  IonItem,
  IonItemOption,
  IonItemOptions,
  IonItemSliding,
  IonLabel,
  IonList,
  IonListHeader,
  IonSpinner,
  LoadingController,
  ModalController,
} from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { alertCircle, checkmarkCircle } from 'ionicons/icons';
import { type Change, ChangesService } from '@/shared/changeLog/services/changes.service';
import { LeftPanelFooterComponent } from '@/shared/components/left-panel-footer.component';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { SynchronizationType } from '@/shared/model/types';
import { DateTextPipe } from '@/shared/pipes/date-text.pipe';
import { AlertService } from '@/shared/services/alert.service';
import { ManhourPipe } from '@/shared/pipes/manhour.pipe';
import { LatestLoad } from '@/tools/latest-load';
import { NavigationService } from '@/tools/navigation.service';
import { ChangeDialogComponent } from './change-dialog.component';
import { SynchronizationPage } from '../synchronization/synchronization.page';

const ROWS_AT_A_TIME = 50;

/** What waits to be sent and what was sent. The user can discard what the server refuses. */
@Component({
  selector: 'changes-page',
  imports: [
    DateTextPipe,
    DecimalPipe,
    IonBadge,
    IonContent,
    IonHeader,
    IonIcon,
    IonInfiniteScroll,
    IonInfiniteScrollContent,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonList,
    IonListHeader,
    IonSpinner,
    LeftPanelFooterComponent,
    ManhourPipe,
    NgTemplateOutlet,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './changes.page.html',
  styleUrl: './changes.page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChangesPage {
  // Nothing until they have been read: who reads that nothing waits may log off.
  protected readonly unsyncedChanges = signal<Change[] | undefined>(undefined);
  protected readonly syncedChanges = signal<Change[] | undefined>(undefined);
  /** Years of work can be listed: rows are drawn as the user scrolls to them. */
  protected readonly drawnSyncedChanges = computed(() =>
    this.syncedChanges()?.slice(0, this.drawnRows()),
  );
  protected readonly icons = { refused: alertCircle, upToDate: checkmarkCircle };

  private readonly loads = new LatestLoad();
  private readonly drawnRows = signal(ROWS_AT_A_TIME);
  private readonly changes = inject(ChangesService);
  private readonly navigation = inject(NavigationService);
  private readonly modals = inject(ModalController);
  private readonly overlays = inject(LoadingController);
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);

  ionViewWillEnter() {
    void this.reload();
  }

  protected async reload() {
    const load = () =>
      Promise.all([this.changes.getUnsyncedChanges(), this.changes.getSyncedChanges()]);
    // A run may end while the list from before it is still being read.
    await this.loads.run(load, ([unsynced, synced]) => {
      this.unsyncedChanges.set(unsynced);
      this.syncedChanges.set(synced);
    });
  }

  protected async drawMore(scroll: InfiniteScrollCustomEvent) {
    this.drawnRows.update((rows) => rows + ROWS_AT_A_TIME);
    await scroll.target.complete();
  }

  protected hasDetails({ isRefused, deletedForm }: Change): boolean {
    return !!isRefused || !!deletedForm;
  }

  /** Offers what a swipe shows as well: not everybody finds it, and no keyboard does. */
  protected async showDetails(change: Change) {
    if (!this.hasDetails(change)) return;
    const { changeObject } = change;
    const work = changeObject ? await this.changes.describeWork(changeObject) : [];
    switch (await ChangeDialogComponent.show(this.modals, change, work)) {
      case 'delete':
        return this.deleteChange(change);
      case 'keep':
        return this.keepForm(change);
      case 'send again':
        return this.sendAgain(change);
    }
  }

  protected async deleteChange({ changeObject, formGuid, isShutOut }: Change) {
    if (isShutOut && !(await this.ask('NotLetIn'))) return;
    if (formGuid) return this.deleteForm(formGuid, isShutOut);
    if (!changeObject) return;
    const mayBeInOffice = await this.changes.mayBeInOffice(changeObject);
    if (mayBeInOffice && !(await this.ask('MayBeInOffice'))) return;
    const takesWorkAlong = await this.changes.takesWorkAlong(changeObject);
    if (takesWorkAlong && !(await this.ask('TakesWorkAlong'))) return;
    const message = this.translate.instant('General.PleaseWait');
    const overlay = await this.overlays.create({ message });
    await overlay.present();
    try {
      await this.changes.discard(changeObject);
      await this.reload();
    } finally {
      await overlay.dismiss();
    }
  }

  protected async keepForm({ deletedForm }: Change) {
    if (deletedForm) await this.changes.keepForm(deletedForm);
    await this.reload();
  }

  protected async sendAgain({ changeObject }: Change) {
    if (!changeObject || !(await this.ask('MayCountTwice'))) return;
    await this.changes.sendAgain(changeObject);
    await this.sync();
  }

  protected async sync() {
    await SynchronizationPage.show(this.modals, SynchronizationType.Synchronize);
    await this.reload();
  }

  protected goBack() {
    void this.navigation.GoHome();
  }

  private async deleteForm(guid: string, isAsked = false) {
    if (!isAsked && !(await this.ask('GivesUpForm'))) return;
    await this.changes.discardForm(guid);
    await this.reload();
  }

  private async ask(
    question: 'GivesUpForm' | 'MayBeInOffice' | 'MayCountTwice' | 'NotLetIn' | 'TakesWorkAlong',
  ): Promise<boolean> {
    const message = this.translate.instant(`Changes.${question}`);
    return (await this.alerts.showConfirmationDialog(undefined, message)) === true;
  }
}
