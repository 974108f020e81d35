/*
 * Leads the user from unit to activity group to template, then makes the form and opens it in the
 * wizard. `begin` loads everything once into a `TemplateChoice` and decides which step comes
 * first. From then on the selections are signals, and the lists of the later steps are computed
 * from them. Making the form and closing the dialog share one `OneAtATime`, so they do not
 * overlap.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import {
  IonButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonIcon,
  IonToolbar,
  ModalController,
} from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { arrowBack } from 'ionicons/icons';
import { AlertService } from '@/shared/services/alert.service';
import { EventsService } from '@/shared/services/events.service';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import type { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UnitService } from '@/shared/unit/services/unit.service';
import { UserService } from '@/shared/user/services/user.service';
import { holdBackButton } from '@/tools/back-button';
import { EventTopic } from '@/tools/event-topics';
import { NavigationService } from '@/tools/navigation.service';
import { OneAtATime } from '@/tools/one-at-a-time';
import type { ActivityGroupEntity } from '../../model/activity-group.entity';
import type { FormTemplateEntity } from '../../model/form-template.entity';
import { TemplateChoice } from '../../model/template-choice';
import { ActivityGroupService } from '../../services/activity-group.service';
import { FormTemplateService } from '../../services/form-template.service';
import { FormService } from '../../services/form.service';
import { CreateFormSelectObjectComponent } from './create-form-select-object.component';

/**
 * The order counts: `back` subtracts one from the current step, so a new step must stand where the
 * user meets it.
 */
enum CreateFormStep {
  SelectUnit,
  SelectActivityGroup,
  SelectFormTemplate,
}

/** Asks for what a new form is to be, step by step, and opens it. */
@Component({
  selector: 'page-create-form',
  imports: [
    CreateFormSelectObjectComponent,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonIcon,
    IonToolbar,
    TranslatePipe,
  ],
  templateUrl: './create-form.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CreateFormPage {
  /**
   * A tap beside the dialog does not close it. The promise resolves once the dialog is shown, not
   * when it is closed.
   */
  static async show(modals: ModalController): Promise<void> {
    const dialog = await modals.create({ component: CreateFormPage, backdropDismiss: false });
    await dialog.present();
  }

  protected readonly steps = CreateFormStep;
  /**
   * Where `begin` started, and as far as `back` goes. With one unit and groups in use it is 1, so
   * from the templates at 2 the user can go back once.
   */
  private readonly startStep = signal<CreateFormStep | undefined>(undefined);
  /** None until it is known what the user may choose. */
  protected readonly currentStep = signal<CreateFormStep | undefined>(undefined);
  /**
   * Also true while both are still undefined, so the device's back button closes the dialog during
   * loading.
   */
  protected readonly isFirstStep = computed(() => this.currentStep() === this.startStep());

  private readonly choice = signal<TemplateChoice | undefined>(undefined);
  private readonly selectedUnit = signal<UnitEntity | undefined>(undefined);
  /**
   * Stays undefined where the group step is skipped; the templates are then those of all groups in
   * the unit.
   */
  private readonly selectedActivityGroup = signal<ActivityGroupEntity | undefined>(undefined);
  protected readonly units = computed(() => this.choice()?.units ?? []);
  protected readonly getActivityGroups = computed(() => {
    const unit = this.selectedUnit();
    return (unit && this.choice()?.getActivityGroups(unit)) ?? [];
  });
  protected readonly formTemplatesFiltered = computed(() => {
    const unit = this.selectedUnit();
    return (unit && this.choice()?.filterFormTemplates(unit, this.selectedActivityGroup())) ?? [];
  });
  protected readonly backIcon = arrowBack;

  private readonly settings = inject(GlobalSettingsBase);
  private readonly users = inject(UserService);
  private readonly unitService = inject(UnitService);
  private readonly groups = inject(ActivityGroupService);
  private readonly templates = inject(FormTemplateService);
  private readonly forms = inject(FormService);
  private readonly navigation = inject(NavigationService);
  private readonly events = inject(EventsService);
  private readonly modals = inject(ModalController);
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);
  private readonly taps = new OneAtATime();

  constructor() {
    void this.begin();
    // The device's back button follows the same path as the one on the page, and closes the dialog
    // on the first step.
    holdBackButton(() => (this.isFirstStep() ? this.dismiss() : this.back()));
  }

  protected selectUnit(unit: UnitEntity) {
    // A group from an earlier pass stays set, but the way to the templates leads through the group
    // step, which replaces it.
    this.selectedUnit.set(unit);
    // The licence is not asked here: whoever had to choose a unit is also asked for a group.
    this.currentStep.set(CreateFormStep.SelectActivityGroup);
  }

  protected selectActivityGroup(group: ActivityGroupEntity) {
    this.selectedActivityGroup.set(group);
    this.currentStep.set(CreateFormStep.SelectFormTemplate);
  }

  protected selectFormTemplate(template: FormTemplateEntity) {
    return this.taps.run(async () => {
      // After a failure `form` is undefined and the user has been told. That is kept apart from
      // null, which gets its own message below; either way the dialog stays open for another
      // choice.
      const form = await this.forms.createNewForm(template).catch((error) => {
        this.alerts.showFailure(error);
      });
      if (form === null) this.alerts.showError(this.translate.instant('Job.FormIncomplete'));
      if (!form) return;
      // Not awaited: the wizard is called up while the dialog still covers the page.
      void this.navigation.NavigateMain(`FormWizardPage/${form.guid}`);
      this.events.publish(EventTopic.RefreshSideMenu);
      await this.modals.dismiss();
      // Published only once the dialog has been dismissed.
      this.events.publish(EventTopic.SaveFormChanges);
    });
  }

  /** A hasty second tap comes before the button has gone. */
  protected back() {
    if (!this.isFirstStep()) this.currentStep.update((step) => step! - 1);
  }

  /** Not while the chosen form is being made. */
  protected dismiss() {
    return this.taps.run(() => this.modals.dismiss());
  }

  /** A single unit is no question, and some installations do without activity groups. */
  private async begin() {
    // None of these needs another's result, so they are read side by side. If one fails, no step
    // is set.
    const [license, user, units, groups, templates] = await Promise.all([
      this.settings.getLicense(),
      this.users.getLoggedInUser(),
      this.unitService.getUnitsMarkedForSync(),
      this.groups.getActivityGroups(),
      this.templates.getFormTemplates(),
    ]);
    const choice = new TemplateChoice(user, units, groups, templates);
    this.choice.set(choice);
    // Stays so with several units, and also with none, where the list is empty.
    let step = CreateFormStep.SelectUnit;
    if (choice.units.length === 1) {
      // The unit step is skipped, so the unit must be set here, or the later lists would stay
      // empty.
      this.selectedUnit.set(choice.units[0]);
      step = license?.pelmoraForms
        ? CreateFormStep.SelectFormTemplate
        : CreateFormStep.SelectActivityGroup;
    }
    this.startStep.set(step);
    this.currentStep.set(step);
  }
}
