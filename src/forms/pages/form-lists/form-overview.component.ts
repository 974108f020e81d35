/*
 * Lists the forms of one group, opens the one that is tapped and deletes one after a confirmation.
 * The found rows are kept as a whole, but only a growing first part is drawn: 50 at first, and 50
 * more each time the scrolling nears the end. A new filter, two events and a deletion each load
 * the list again, all through one loader. Beside the list, the open form is marked, except on a
 * phone.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  untracked,
} from '@angular/core';
import {
  type InfiniteScrollCustomEvent,
  IonContent,
  IonIcon,
  IonInfiniteScroll,
  IonItem,
  IonItemOption,
  IonItemOptions,
  IonItemSliding,
  IonList,
} from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { trash } from 'ionicons/icons';
import type { OverviewFilterType } from '@/shared/model/types';
import { AlertService } from '@/shared/services/alert.service';
import { listenTo } from '@/shared/services/events.service';
import { PlatformService } from '@/shared/services/platform.service';
import { EventTopic } from '@/tools/event-topics';
import type { FoundRows } from '@/tools/found-rows';
import { LatestLoad } from '@/tools/latest-load';
import { NavigationService } from '@/tools/navigation.service';
import { OneAtATime } from '@/tools/one-at-a-time';
import type { FormRow } from '../../model/kolvane-form.entity';
import { FormService } from '../../services/form.service';
import { FormThumbnailComponent } from './form-thumbnail.component';

const ROWS_AT_A_TIME = 50;

/** The user's forms of one group. A tap opens one; who swipes it can delete it. */
@Component({
  selector: 'form-overview',
  imports: [
    FormThumbnailComponent,
    IonContent,
    IonIcon,
    IonInfiniteScroll,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonList,
    TranslatePipe,
  ],
  template: `
    <ion-content>
      <ion-list>
        @for (form of drawnForms(); track form.guid) {
          <ion-item-sliding #row>
            <ion-item
              button
              [detail]="false"
              [class.selected]="form.guid === currentFormGuid()"
              (click)="formClicked(form)"
            >
              <form-thumbnail [form]="form" />
            </ion-item>
            <ion-item-options side="end">
              <ion-item-option color="danger" (click)="deleteForm(form, row)">
                <ion-icon slot="top" aria-hidden="true" [icon]="deleteIcon" />
                {{ 'SideMenu.Button.Delete' | translate }}
              </ion-item-option>
            </ion-item-options>
          </ion-item-sliding>
        } @empty {
          @if (forms()) {
            <p class="empty-hint">{{ 'Form.NoForms' | translate }}</p>
          }
        }
      </ion-list>
      <ion-infinite-scroll
        threshold="2000px"
        [disabled]="drawnRows() >= (forms()?.length ?? 0)"
        (ionInfinite)="drawMore($event)"
      />
    </ion-content>
  `,
  styles: `
    :host {
      display: contents;
    }

    /* Without a height it never asks for more. */
    ion-infinite-scroll {
      min-height: 1px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormOverviewComponent {
  readonly filter = input.required<OverviewFilterType>();

  /**
   * Undefined means not loaded yet. The hint that there are no forms waits for a result, so it
   * does not flash up during the first load.
   */
  protected readonly forms = signal<FoundRows<FormRow> | undefined>(undefined);
  /**
   * Grows with the scrolling and falls back to 50 as soon as the filter changes, so a new group
   * does not inherit the length of the last one.
   */
  protected readonly drawnRows = linkedSignal({
    source: this.filter,
    computation: () => ROWS_AT_A_TIME,
  });
  protected readonly drawnForms = computed(() => {
    const forms = this.forms();
    // With 120 forms this gives 50, then 100, then 120, although the counter itself stands at 150
    // by then.
    const rows = Math.min(this.drawnRows(), forms?.length ?? 0);
    // Rows are fetched by position, and one that is not available is left out, so that the
    // template never meets a missing form.
    return Array.from({ length: rows }, (_, row) => forms!.at(row)).filter((form) => !!form);
  });
  protected readonly deleteIcon = trash;

  private readonly formService = inject(FormService);
  private readonly navigation = inject(NavigationService);
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);
  private readonly isPhone = inject(PlatformService).isPhone();
  private readonly loads = new LatestLoad();
  private readonly taps = new OneAtATime();

  /** Marked beside the open form. It stays marked while the next one is opening. */
  protected readonly currentFormGuid = linkedSignal<string | undefined, string | undefined>({
    // On a phone the source is undefined, so no form gets marked.
    source: () => (this.isPhone ? undefined : this.formService.getCurrentForm()?.guid),
    // While one form closes and the next is not there yet, the source is undefined, and the
    // previous mark is kept.
    computation: (guid, previous) => guid ?? previous?.value,
  });

  constructor() {
    listenTo(EventTopic.RefreshSideMenu, () => this.doRefresh());
    listenTo(EventTopic.SaveFormChanges, () => this.doRefresh());
    // doRefresh reads the filter before it waits for anything, so the effect depends on it: this
    // does the first load and one more for each new filter. A required input has no value in the
    // constructor yet, but an effect runs later.
    effect(() => void this.doRefresh());
  }

  protected formClicked({ guid }: FormRow) {
    // The form is open already, so a tap on it does not navigate.
    if (guid === this.formService.getCurrentForm()?.guid) return undefined;
    // Moves the mark at once, ahead of the navigation, so the tap is answered even if the form
    // takes time to open.
    if (!this.isPhone) this.currentFormGuid.set(guid);
    return this.navigation.NavigateMain(`FormWizardPage/${guid}`);
  }

  protected deleteForm(form: FormRow, row: IonItemSliding) {
    return this.taps.run(async () => {
      const isMeant = await this.alerts.showConfirmationDialog(
        this.translate.instant('AlertMessage.Title'),
        this.translate.instant('AlertMessage.DeleteFormMessage'),
      );
      // Asked only after the dialog, since the wait for an answer may be long enough for another
      // form to be opened.
      const isOpen = form.guid === this.formService.getCurrentForm()?.guid;
      // As it closes, the open form is stored once more. Where that fails, the user may stay with it.
      if (isMeant && (!isOpen || (await this.navigation.closeDetail()))) {
        // A failure is shown to the user and goes no further, so the list is still loaded again
        // and the row still closes.
        await this.formService
          .MarkFormDelete(form)
          .catch((error) => this.alerts.showFailure(error));
        await this.doRefresh();
      }
      // Slides the row back in each case, also when the user has declined or stays with the open
      // form.
      await row.close();
    });
  }

  protected drawMore({ target }: InfiniteScrollCustomEvent) {
    // Only the counter changes; the rows come from the result that is already there. Once the
    // counter reaches the number of forms, the template disables the scrolling.
    this.drawnRows.update((rows) => rows + ROWS_AT_A_TIME);
    // Ionic sends no further request until the current one is reported as complete.
    return target.complete();
  }

  private doRefresh() {
    // Kept in a constant, so the load that starts here stays with this filter even if the input
    // changes meanwhile.
    const filter = this.filter();
    return this.loads.run(
      async () => (await this.formService.getForms(filter)).withFirst(untracked(this.drawnRows)),
      (forms) => this.forms.set(forms),
    );
  }
}
