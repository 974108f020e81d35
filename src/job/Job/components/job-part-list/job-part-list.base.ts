import { computed, Directive } from '@angular/core';
import { IonIcon, IonItem, IonLabel, IonList, IonListHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { AddButtonComponent } from '@/shared/components/add-button/add-button.component';
import { DeletableRowComponent } from '@/shared/components/deletable-row.component';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import type { JobEntity } from '../../model/job.entity';
import { JobComponentBase } from '../job-component.base';
import { JobPartComponent } from '../job-part/job-part.component';

/** What is planned on a job, as its number and name. */
interface ListedPart {
  guid: string;
  no?: string | null;
  name?: string | null;
}

/** What `job-part-list.html` needs. */
export const partListImports = [
  AddButtonComponent,
  DeletableRowComponent,
  IonIcon,
  IonItem,
  IonLabel,
  IonList,
  IonListHeader,
  JobPartComponent,
  NoNamePipe,
  TranslatePipe,
];

/** What is planned of one kind. While the job is being made, more can be added, and any taken off again. */
@Directive()
export abstract class JobPartListBase extends JobComponentBase {
  /** Keys of texts. */
  protected abstract readonly heading: string;
  protected abstract readonly addText: string;
  /** The screen on which the user picks more. */
  protected abstract readonly picker: string;
  protected readonly icon?: string;

  protected readonly parts = computed(() => {
    const job = this.job();
    return job ? this.list(job) : [];
  });

  protected abstract list(job: JobEntity): ListedPart[];
  protected abstract remove(guid: string, job: JobEntity): void;

  protected delete({ guid }: ListedPart) {
    const job = this.job()!;
    this.remove(guid, job);
    this.job.set(job);
  }
}
