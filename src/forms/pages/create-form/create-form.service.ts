/*
 * Opens the page for creating a form after two checks: somebody must be logged in, and the rights
 * must allow forms to be updated. The login is awaited first and the rights are asked only after
 * it. The first check that fails shows its translated message and ends the attempt, so the page
 * opens only when both have passed.
 */
import { inject, Injectable } from '@angular/core';
import { ModalController } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import { AlertService } from '@/shared/services/alert.service';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { UserService } from '@/shared/user/services/user.service';
import { OneAtATime } from '@/tools/one-at-a-time';
import { CreateFormPage } from './create-form.page';

/** The way to a form that no job has asked for. */
@Injectable({ providedIn: 'root' })
export class CreateFormService {
  private readonly users = inject(UserService);
  private readonly rights = inject(UserRightService);
  private readonly alerts = inject(AlertService);
  private readonly modals = inject(ModalController);
  private readonly translate = inject(TranslateService);
  /**
   * The service exists once for the whole app, so this guard is shared by each page that starts a
   * new form here.
   */
  private readonly taps = new OneAtATime();

  beginCreateForm(): Promise<void> {
    return this.taps.run(() => this.begin());
  }

  private async begin(): Promise<void> {
    if (!(await this.users.getLoggedInUser())) {
      this.refuse('SideMenu.ErrorMessage.NeedToBeLoggedIn');
    } else if (!this.rights.haveUpdateKolvaneFormUserRights()) {
      this.refuse('CreateForm.DontHaveUserRightsToCreateForm');
    } else {
      await CreateFormPage.show(this.modals);
    }
  }

  private refuse(reason: string) {
    this.alerts.showError(this.translate.instant(reason));
  }
}
