import { computed, Directive, inject, input, resource, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { JobComponentBase } from '@/job/Job/components/job-component.base';
import type { ComponentEntity } from '@/job/component/model/component.entity';
import { ComponentService } from '@/job/component/services/component.service';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import type { JobHistoryView } from '../../model/job-history-view.model';
import { JobHistoryViewService } from '../../services/job-history-view.service';

/**
 * A screen that shows what the server has of finished work. It hangs below the screen of a job, of the
 * job's component, or of a component in the register; its own address leads back there.
 */
@Directive()
export abstract class JobHistoryViewBase extends JobComponentBase {
  /** From the route, below the register alone. */
  readonly componentGuid = input<string>();

  protected readonly histories = inject(JobHistoryViewService);
  private readonly components = inject(ComponentService);
  private readonly numberAndName = inject(NoNamePipe);
  private readonly address = inject(ActivatedRoute).snapshot.url.map(({ path }) => path);

  protected readonly openedFromJob = this.address.includes('JobJobHistoryView');
  private readonly component = signal<ComponentEntity | undefined>(undefined);
  /** The job or the component whose work is shown. */
  protected readonly subject = computed(() => {
    const [job, component] = [this.job(), this.component()];
    if (this.openedFromJob) return { no: job?.jobNo, name: job?.name };
    if (component) return { no: component.componentNo, name: component.name };
    return { no: job?.componentNo, name: job?.componentName };
  });
  protected readonly unitGuid = computed(() => (this.component() ?? this.job())?.unitGuid);
  protected override readonly title = computed(() =>
    String(this.numberAndName.transform(this.subject().no, this.subject().name)),
  );

  protected override async afterJobLoaded() {
    const guid = this.componentGuid();
    if (guid) this.component.set(await this.components.getByGuid(guid));
  }

  protected openBelow(part: string): void {
    void this.navigation.NavigateMain([...this.address, part].join('/'));
  }

  protected goUp(parts = 1): void {
    void this.navigation.NavigateMain(this.address.slice(0, -parts).join('/'));
  }
}

/** A screen that shows one job history, or a part of it. */
@Directive()
export abstract class OneJobHistoryViewBase extends JobHistoryViewBase {
  readonly jobHistoryGuid = input<string>();

  protected readonly jobhistoryView = resource({
    params: () => (this.dataAvailable() ? this.jobHistoryGuid() : undefined),
    loader: ({ params: guid }) => this.histories.loadJobHistory(guid, this.unitGuid()),
  });

  /** Is read once the job history is there, which knows where it is to be had. */
  protected readPart<Row>(
    read: (jobHistory: JobHistoryView) => Promise<Row[]>,
    isWanted: () => boolean = () => true,
  ) {
    return resource({
      params: () =>
        isWanted() && this.jobhistoryView.hasValue() ? this.jobhistoryView.value() : undefined,
      loader: ({ params: jobHistory }) => read(jobHistory),
    });
  }

  protected override goBack(): void {
    this.goUp();
  }
}
