import { FormStatus } from '@/shared/model/types';
import type { JobEntity } from '../model/job.entity';

/** The forms that stand between the job and its next step: those to fill in, and those to be approved. */
export function countUnapprovedForms(job: JobEntity): number {
  const forms = {
    NotActivated: job.jobFormTemplatesActivation,
    Activated: job.jobFormTemplatesCompletion,
    Finalized: [],
  }[job.status ?? 'Finalized'];
  return (forms ?? []).filter(({ formStatus }) => formStatus !== FormStatus.Approved).length;
}

export function sortForms({ jobFormTemplates = [] }: JobEntity) {
  return {
    jobFormTemplatesActivation: jobFormTemplates.filter(({ activation }) => activation),
    jobFormTemplatesCompletion: jobFormTemplates.filter(({ completion }) => completion),
    jobFormTemplatesNotRequired: jobFormTemplates.filter(
      ({ activation, completion }) => !activation && !completion,
    ),
  };
}
