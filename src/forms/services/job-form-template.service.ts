import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { JobEntity } from '@/job/Job/model/job.entity';
import type { JobHistoryFormTemplateView } from '@/job/JobHistory/model/job-history-view.model';
import { FormStatus } from '@/shared/model/types';
import { LocalBusinessService } from '@/shared/services/business-base.service';
import { isTrue } from '@/tools/values';
import { JobFormTemplateEntity } from '../model/job-form-template.entity';
import { JobFormTemplateDatabaseService } from './job-form-template-database.service';

/** The forms that jobs ask for. They come with their jobs, so no client of their own fetches them. */
@Injectable({ providedIn: 'root' })
export class JobFormTemplateService extends LocalBusinessService<JobFormTemplateEntity> {
  protected readonly databaseService = inject(JobFormTemplateDatabaseService);
  private readonly translate = inject(TranslateService);

  async getJobFormTemplates(job: JobEntity): Promise<JobFormTemplateEntity[]> {
    const links = await this.databaseService.getJobFormTemplates(job);
    for (const link of links) this.showStatus(link);
    return links;
  }

  updateWithFormDeleted(formGuid: string): Promise<void> {
    return this.databaseService.updateWithFormDeleted(formGuid);
  }

  /** A form of a finished job, of which the device knows only what the server tells. */
  convertFromJobHistoryFormTemplateView(view: JobHistoryFormTemplateView): JobFormTemplateEntity {
    const { formTemplateNo, formTemplateName, formNo, formStatus } = view;
    const link = Object.assign(new JobFormTemplateEntity(), {
      guid: formNo,
      formTemplate: { formTemplateNo, formTemplateName },
      kolvaneForm: { kolvaneFormNo: formNo, status: formStatus },
    });
    this.showStatus(link);
    return link;
  }

  private showStatus(link: JobFormTemplateEntity): void {
    const status = link.formStatus in FormStatus ? link.formStatus : FormStatus.Open;
    link.statusImageString = `./assets/images/${getStatusImage(link)}.svg`;
    link.statusTranslated = this.translate.instant(`Enum.FormStatus.${status}`);
  }
}

function getStatusImage({ formStatus, kolvaneForm }: JobFormTemplateEntity): string {
  switch (formStatus) {
    case FormStatus.AwaitingApproval:
      return 'Forms_filled';
    case FormStatus.Approved:
      return 'FormsApp_menu_Submitted';
    case FormStatus.Rejected:
      return 'FormsApp_menu_Rejected';
    default:
      if (!kolvaneForm) return 'Forms_empty';
      return isTrue(kolvaneForm.forceSubmitted) ? 'Forms_filled' : 'FormsApp_menu_Draft';
  }
}
