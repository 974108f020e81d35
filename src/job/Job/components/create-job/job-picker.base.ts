import { computed, Directive, signal } from '@angular/core';
import { IonHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { OxaCheckboxComponent } from '@/shared/components/oxa-checkbox.component';
import { OxaSearchBarComponent } from '@/shared/components/oxa-searchbar.component';
import { OxaSearchInfoComponent } from '@/shared/components/oxa-search-info.component';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { SearchHits } from '@/shared/components/search-hits';
import { RowOfDirective } from '@/shared/components/virtual-list/row-of.directive';
import { VirtualListComponent } from '@/shared/components/virtual-list/virtual-list.component';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import type { LocalBusinessService } from '@/shared/services/business-base.service';
import type { JobEntity } from '../../model/job.entity';
import { JobComponentBase } from '../job-component.base';

type Text = string | null | undefined;
export type NumberAndName = [number: Text, name: Text];

/** What `job-picker.html` needs. */
export const pickerImports = [
  IonHeader,
  NoNamePipe,
  OxaCheckboxComponent,
  OxaSearchBarComponent,
  OxaSearchInfoComponent,
  RowOfDirective,
  ToolbarComponent,
  TranslatePipe,
  VirtualListComponent,
];

/**
 * A list of the unit's records from which the user picks some for the job that is being made, or one,
 * which brings him back to it at once. What the job has is ticked.
 */
@Directive()
export abstract class JobPickerBase<Row extends { guid: string }> extends JobComponentBase {
  /** Keys of texts: what the user is to do, and the records in the plural. */
  protected abstract readonly heading: string;
  protected abstract readonly records: string;
  protected readonly picksOne: boolean = false;

  protected readonly search = new SearchHits<Row>((text) => this.find(text, this.job()!));
  protected readonly count = signal(0);
  protected readonly rows = computed(() => this.search.hits() ?? this.all());
  private readonly all = signal<readonly Row[] | undefined>(undefined);

  protected abstract readonly service: LocalBusinessService<Row>;
  protected abstract describe(row: Row): NumberAndName;
  protected abstract isPicked(row: Row, job: JobEntity): boolean;
  protected abstract pick(row: Row, job: JobEntity): void | Promise<void>;
  protected abstract unpick(row: Row, job: JobEntity): void;

  protected countAll({ unitGuid }: JobEntity): Promise<number> {
    return this.service.getCountForUnit(unitGuid ?? '');
  }

  protected find(text: string, { unitGuid }: JobEntity): Promise<Row[]> {
    return this.service.searchInUnit(text, unitGuid ?? '');
  }

  protected override async afterJobLoaded() {
    const job = this.job();
    if (!job) return this.goBack();
    const count = await this.countAll(job);
    this.all.set(
      count > BaseDatabaseEntity.maxAutoSearchNumber ? undefined : await this.find('', job),
    );
    this.count.set(count);
  }

  protected onChecked(row: Row, job: JobEntity) {
    return this.alone(async () => {
      if (this.isPicked(row, job)) this.unpick(row, job);
      else await this.pick(row, job);
      this.job.set(job);
      if (this.picksOne) this.goBack();
    });
  }
}
