import { DocumentLinkBaseEntity } from '@/shared/document/model/document-link-base.entity';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import type { HypermediaLink } from '@/tools/links.helper';

/** A job history as the server tells of it. None of these records is ever stored. */
export class JobHistoryView extends EntityBaseModel {
  remark?: string | null;
  /** When the job was done. */
  linkDate?: string | null;
  status?: string | null;
  jobNo?: string | null;

  // The job and the component as they are called today.
  liveJobNo?: string | null;
  liveJobName?: string | null;
  liveComponentNo?: string | null;
  liveComponentName?: string | null;
  componentNameStructure?: string | null;

  /** Where its items, resources, documents and forms are to be had. */
  links?: HypermediaLink[] | null;

  get remarkTrimmed(): string | undefined {
    return this.remark ? this.remark.trim() : undefined;
  }
}

export class JobHistoryItemView extends EntityBaseModel {
  itemNo?: string | null;
  itemName?: string | null;
  quantity?: number | null;
}

interface Amount {
  value: number;
  currencyNo?: string | null;
}

export class JobHistoryResourceView extends EntityBaseModel {
  resourceNo?: string | null;
  resourceName?: string | null;
  manhour?: number | null;
  resourceRate?: Amount | null;
  externalCosts?: Amount | null;
  totalCosts?: Amount | null;
}

export class JobHistoryDocumentLinkView extends DocumentLinkBaseEntity {
  documentDescription?: string | null;
}

export class JobHistoryFormTemplateView extends EntityBaseModel {
  formTemplateNo?: string | null;
  formTemplateName?: string | null;
  /** Empty for a form that nobody has begun. */
  formNo?: string | null;
  formStatus?: string | null;
}
