import { Injectable, inject } from '@angular/core';
import { RefusalReport } from '@/shared/changeLog/services/refusal-report';
import { FormDatabaseService } from './form-database.service';

/** Forms have no change rows: what keeps one from the server stands with itself. */
@Injectable({ providedIn: 'root' })
export class FormRefusals {
  private readonly report = inject(RefusalReport);
  private readonly forms = inject(FormDatabaseService);

  async add(formGuid: string | null | undefined, reason: string): Promise<void> {
    const form = formGuid ? await this.forms.getByGuid(formGuid) : undefined;
    if (form) await this.forms.keepRefusal(form.guid, reason);
    this.report.add({ name: form?.noName, changeType: 'Form', reason });
  }
}
