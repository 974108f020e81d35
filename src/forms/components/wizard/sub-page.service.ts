import { inject, Injectable } from '@angular/core';
import { EventsService } from '@/shared/services/events.service';
import { EventTopic } from '@/tools/event-topics';
import { NavigationService } from '@/tools/navigation.service';
import { OneAtATime } from '@/tools/one-at-a-time';
import type { KolvaneFormField } from '../../model/kolvane-form-field';
import type { KolvaneFormEntity } from '../../model/kolvane-form.entity';
import { isReadOnlyForm } from '../../services/form-field.service';
import { FormService } from '../../services/form.service';

/** Fields that need a page to themselves: it lies over the form, which stays open beneath it. */
@Injectable({ providedIn: 'root' })
export class SubPageService {
  private readonly forms = inject(FormService);
  private readonly events = inject(EventsService);
  private readonly navigation = inject(NavigationService);
  private readonly taps = new OneAtATime();

  open(field: KolvaneFormField, { guid }: KolvaneFormEntity, page: string): Promise<void> {
    return this.taps.run(() => {
      // The form is not being left: nothing is to be stored or forgotten.
      this.events.publish(EventTopic.EnterSubPage);
      this.forms.setKolvaneFormField(field);
      return this.navigation.NavigateForwardMain(`FormWizardPage/${guid}/${page}`);
    });
  }

  /** The table of a field, at the given row. */
  openTable(field: KolvaneFormField, form: KolvaneFormEntity, row = 0): Promise<void> {
    this.forms.setTableCell({ row, column: 0 });
    return this.open(field, form, `KolvaneFormTable/${String(isReadOnlyForm(form))}`);
  }
}
