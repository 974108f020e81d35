import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  type EffectCleanupRegisterFn,
  EnvironmentInjector,
  inject,
  input,
  type OnInit,
  signal,
  viewChild,
} from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import {
  IonBadge,
  IonButton,
  IonButtons,
  IonContent,
  IonFooter,
  IonHeader,
  IonIcon,
  IonItem,
  IonLabel,
  IonSpinner,
  IonToolbar,
  PopoverController,
} from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { arrowBack, chevronForward, createOutline, ellipsisVertical } from 'ionicons/icons';
import { FormStatus, WizardSaveType } from '@/shared/model/types';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { AlertService } from '@/shared/services/alert.service';
import { listenTo } from '@/shared/services/events.service';
import { OpenWorkService } from '@/shared/services/open-work.service';
import { PlatformService } from '@/shared/services/platform.service';
import { follow } from '@/tools/changes';
import type { GuardedScreen } from '@/tools/deactivate.guard';
import { watchKeyboard } from '@/tools/device/keyboard';
import { EventTopic } from '@/tools/event-topics';
import { NavigationService } from '@/tools/navigation.service';
import { OneAtATime } from '@/tools/one-at-a-time';
import { tellOfTurnedPage } from '@/tools/stray-taps';
import { isTrue } from '@/tools/values';
import { FormWizardComponent } from '../../components/wizard/form-wizard.component';
import type { KolvaneFormEntity } from '../../model/kolvane-form.entity';
import { FormTemplateService } from '../../services/form-template.service';
import { FormService } from '../../services/form.service';
import { FormWizardActions } from './form-wizard-actions.service';
import { FormWizardPopoverButton } from './form-wizard-popover-button.component';

/** Whoever stops typing for so long finds it stored, whatever happens to the device. */
const PAUSE = 1000;

/** One form, filled in page by page. */
@Component({
  selector: 'page-form-wizard',
  imports: [
    FormWizardComponent,
    IonBadge,
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonItem,
    IonLabel,
    IonSpinner,
    IonToolbar,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './form-wizard.page.html',
  styleUrl: './form-wizard.page.scss',
  // The system may end an app that nobody sees.
  host: { '(document:visibilitychange)': 'saveMeanwhile()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormWizardPage implements GuardedScreen, OnInit {
  /** From the route: the form. */
  readonly id = input<string>();

  protected readonly isLoading = signal(true);
  private readonly loaded = signal<KolvaneFormEntity | undefined>(undefined);
  /** The form as it is now. */
  protected readonly form = computed(() => {
    const form = this.loaded();
    if (!form) return undefined;
    const { deviceFormTemplate: template, lockedForEdit } = follow(form);
    return { ...form, template, lockedForEdit };
  });
  protected readonly formWizardComponent = viewChild.required(FormWizardComponent);
  private readonly content = viewChild.required(IonContent);
  /** Not while the keyboard takes its room. */
  protected readonly showFooter = signal(true);

  /** Where the form was opened, if not among the forms: a job or a job history. */
  private readonly openedFrom = inject(ActivatedRoute)
    .snapshot.url.map(String)
    .join('/')
    .replace(/\/?FormWizardPage\/.*/, '');
  protected readonly showsBack = inject(PlatformService).isPhone() || this.openedFrom !== '';
  /** A form of a finished job is only looked at, also when the device holds it. */
  private readonly isOnlineForm = this.openedFrom.includes('JobHistoryView');

  protected readonly isReadable = computed(() => !!this.formWizardComponent().formObject);
  protected readonly canSubmit = computed(() => {
    const { forceSubmitted, onlineForm, status } = this.form() ?? {};
    return forceSubmitted === false && status === FormStatus.Open && !onlineForm;
  });
  protected readonly hasMenu = computed(() => {
    const form = this.form();
    return !!form && !form.onlineForm && !isTrue(form.forceSubmitted) && this.isReadable();
  });
  /** The server may refuse a form for what is in it: then it must be possible to mend that. */
  protected readonly isWaiting = computed(() => {
    const { forceSubmitted, onlineForm } = this.form() ?? {};
    return isTrue(forceSubmitted) && !onlineForm && this.isReadable();
  });
  /** What waits for the server can be taken back, and what cannot be read, unless a job needs it. */
  protected readonly canOnlyDelete = computed(() => {
    const form = this.form();
    if (!form || form.onlineForm || form.jobFormTemplateGuid || this.hasMenu()) return false;
    return form.lockedForEdit || !this.isReadable();
  });
  protected readonly responses = computed(() => this.form()?.kolvaneFormResponseList ?? []);
  /** Why the form was rejected, where it was. */
  protected readonly getLastestRejectResponse = computed(
    () =>
      this.responses().find(({ isRejectResponseLog }) => isTrue(isRejectResponseLog)) ??
      this.responses()[0],
  );
  protected readonly icons = {
    back: arrowBack,
    forward: chevronForward,
    menu: ellipsisVertical,
    reopen: createOutline,
  };

  private readonly forms = inject(FormService);
  private readonly templates = inject(FormTemplateService);
  private readonly actions = inject(FormWizardActions);
  private readonly navigation = inject(NavigationService);
  private readonly popovers = inject(PopoverController);
  private readonly alerts = inject(AlertService);
  private readonly life = inject(DestroyRef);
  private readonly taps = new OneAtATime();
  /** A page of the form opens on top: the form stays open. */
  private isCovered = false;
  private isDeleted = false;
  private saving: Promise<void> = Promise.resolve();

  constructor() {
    listenTo(EventTopic.EnterSubPage, () => (this.isCovered = true));
    OpenWorkService.takePart({ store: () => this.store(), reload: () => this.reload() });
    const { life } = this;
    life.onDestroy(watchKeyboard((isShown) => this.showFooter.set(!isShown)));
    life.onDestroy(() => this.forget());
    // The page's own effects rest while another page lies on top, where the user may work for hours.
    const saving = effect((onCleanup) => this.saveAfterPause(onCleanup), {
      injector: inject(EnvironmentInjector),
    });
    life.onDestroy(() => saving.destroy());
  }

  ngOnInit() {
    void this.SetupComponent();
  }

  /** Shown again after another page lay on top. */
  ionViewWillEnter() {
    this.isCovered = false;
    if (this.loaded()) this.forms.setCurrentForm(this.loaded()!);
  }

  async canDeactivate(): Promise<boolean> {
    if (this.isCovered) {
      this.isCovered = false;
      return true;
    }
    if (!this.isDeleted && !(await this.forms.mayClose(() => this.store()))) return false;
    this.forms.setCurrentForm(null);
    return true;
  }

  protected goBack() {
    return this.openedFrom
      ? this.navigation.NavigateMain(this.openedFrom)
      : this.navigation.NavigateSideMenu('FormCategory');
  }

  /** The other page is read from its top. */
  protected turn(steps: 1 | -1) {
    if (steps > 0) this.formWizardComponent().nextPage();
    else this.formWizardComponent().previousPage();
    tellOfTurnedPage();
    return this.content().scrollToTop();
  }

  protected OpenResponseLog() {
    this.isCovered = true;
    return this.navigation.NavigateForwardMain(
      `FormWizardPage/${this.id()}/KolvaneFormResponsePage`,
    );
  }

  protected showPopover(event: Event) {
    return this.act(async () => {
      const action = await FormWizardPopoverButton.show(this.popovers, event, this.loaded()!);
      if (action === 'submit') await this.submit();
      if (action === 'reopen') await this.actions.Reopen(this.formWizardComponent());
      if (action === 'print') await this.actions.printForm(this.formWizardComponent());
      if (action === 'delete') await this.deleteForm();
    });
  }

  protected onSubmit() {
    return this.act(() => this.submit());
  }

  protected onReopen() {
    return this.act(() => this.actions.Reopen(this.formWizardComponent()));
  }

  protected onDelete() {
    return this.act(() => this.deleteForm());
  }

  private act(action: () => Promise<void>) {
    return this.taps.run(() => action().catch((error) => this.alerts.showFailure(error)));
  }

  /** Begins anew with each change of a field. */
  private saveAfterPause(onCleanup: EffectCleanupRegisterFn) {
    for (const field of this.formWizardComponent().formObject?.Fields ?? []) follow(field);
    const timer = setTimeout(() => this.saveMeanwhile(), PAUSE);
    onCleanup(() => clearTimeout(timer));
  }

  protected saveMeanwhile() {
    this.saving = this.forms.saveMeanwhile();
  }

  /** Left from a page on top of it, the form has not been asked whether it may close. */
  private forget() {
    if (this.forms.getCurrentForm() === this.loaded()) this.forms.setCurrentForm(null);
  }

  private async store() {
    await this.saving;
    if (this.formWizardComponent().isDirty()) await this.forms.saveChanges(WizardSaveType.SaveForm);
  }

  private async reload() {
    // What could not be stored before the run stands only here, and runs change no form of a finished job.
    const stays = this.isOnlineForm ? !!this.loaded() : this.formWizardComponent().isDirty();
    if (!stays) await this.SetupComponent(this.formWizardComponent().currentPage());
  }

  private async submit() {
    if (await this.actions.submit(this.formWizardComponent())) await this.goBack();
  }

  private async deleteForm() {
    if (!(await this.actions.deleteForm(this.loaded()!))) return;
    this.isDeleted = true;
    await this.goBack();
  }

  private async SetupComponent(page?: number) {
    const form = await this.loadForm(this.id() ?? '').catch((error: unknown) => {
      if (!this.life.destroyed) this.alerts.showFailure(error);
      return undefined;
    });
    // The server may answer long after the user has opened another form, which is the one to store then.
    if (this.life.destroyed) return;
    this.loaded.set(form);
    this.formWizardComponent().startUp(form, page);
    this.forms.setCurrentForm(form ?? null);
    this.forms.formWizardComponent = this.formWizardComponent();
    this.isLoading.set(false);
  }

  private async loadForm(guid: string): Promise<KolvaneFormEntity | undefined> {
    const stored = await this.forms.getForm({ guid });
    if (!this.isOnlineForm) return stored;
    const form = stored ?? (await this.forms.getFormFromApi(guid));
    if (!stored && form.formTemplateGuid) {
      form.deviceFormTemplate = await this.templates.getFormTemplateFromApi(form.formTemplateGuid);
    }
    return Object.assign(form, { onlineForm: true });
  }
}
