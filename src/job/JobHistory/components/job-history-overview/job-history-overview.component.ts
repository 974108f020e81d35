/*
 * Shows how much of each kind is registered on a job, and marks what is mandatory but missing.
 * Binding a job history starts a refresh, which asks the service for one figure after another and
 * puts each into a signal. The list of buttons is computed from these signals, so it fills up step
 * by step. A press goes out as an output, and the host decides what opens.
 */
import { formatNumber } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  LOCALE_ID,
  output,
  signal,
  type WritableSignal,
} from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonBadge, IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { camera, chatbubbleEllipses, cube } from 'ionicons/icons';
import { Subject } from 'rxjs';
import { JobEntity } from '@/job/Job/model/job.entity';
import { JobCreatorService } from '@/job/Job/services/job-creator.service';
import { ManhourPipe } from '@/shared/pipes/manhour.pipe';
import type { JobHistoryEntity } from '../../model/job-history.entity';
import { JobHistoryService } from '../../services/job-history.service';

/**
 * What the template needs to draw one button and to react to it.
 */
interface RegistrationButton {
  caption: string;
  /** The button without an icon shows the user's hours. */
  icon?: string;
  /**
   * Left out where a kind is never marked, as with the pictures.
   */
  missing?: boolean;
  count: number;
  /**
   * Set where the count is an amount with decimals: 0.3 reads '0.30' in an English locale.
   */
  countText?: string;
  press: () => void;
}

/** What is registered on a job so far, and the way to each kind of registration. It only reports. */
@Component({
  selector: 'jobhistory-overview',
  imports: [IonBadge, IonIcon, ManhourPipe, TranslatePipe],
  templateUrl: './job-history-overview.component.html',
  styleUrl: './job-history-overview.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistoryOverviewComponent {
  /** A changed registration shows once its newly loaded object is bound. */
  readonly jobHistory = input.required<JobHistoryEntity>();
  /**
   * The items button appears only after the host has set this to false.
   */
  readonly itemsHidden = input(true);
  readonly showResourceMandatoryBadge = input<boolean>();
  readonly showRemarkmandatoryBadge = input<boolean>();
  readonly showItemUsageMandatory = input<boolean>();

  readonly timeUsedClick = output<void>();
  readonly remarksClick = output<void>();
  readonly itemsClick = output<void>();
  /**
   * A subject is used because it can tell whether it is observed, which decides if the pictures
   * button exists.
   */
  private readonly picturesPressed = new Subject<void>();
  /** The pictures button shows where somebody listens. */
  readonly picturesClicked = outputFromObservable(this.picturesPressed);

  protected readonly disabled = signal(false);
  protected readonly myManhours = signal(0);
  private readonly resourceCount = signal(0);
  private readonly remarksCount = signal(0);
  private readonly myItemUsageCount = signal(0);
  private readonly pictureCount = signal(0);

  // The host may set the marks too: whoever spoke last is right.
  private readonly resourcesMissing = linkedSignal(() => this.showResourceMandatoryBadge());
  /**
   * A linked signal can be written by refresh and falls back to the input when the input's value
   * changes. Binding the same value again does not undo what refresh found.
   */
  private readonly remarkMissing = linkedSignal(() => this.showRemarkmandatoryBadge());
  private readonly itemUsageMissing = linkedSignal(() => this.showItemUsageMandatory());

  private readonly jobHistories = inject(JobHistoryService);
  private readonly jobCreator = inject(JobCreatorService);
  private readonly locale = inject(LOCALE_ID);
  /**
   * Read once at creation, and null where the route has no such parameter.
   */
  private readonly jobGuid = inject(ActivatedRoute).snapshot.paramMap.get('jobGuid');

  protected readonly buttons = computed(() => {
    const buttons: RegistrationButton[] = [
      {
        caption: 'JobHistory.TimeUsed',
        missing: this.resourcesMissing(),
        count: this.resourceCount(),
        press: () => this.timeUsedClick.emit(),
      },
      {
        caption: 'JobHistory.Remarks',
        icon: chatbubbleEllipses,
        missing: this.remarkMissing(),
        count: this.remarksCount(),
        press: () => this.remarksClick.emit(),
      },
    ];
    if (!this.itemsHidden()) {
      buttons.push({
        caption: 'JobHistory.Items',
        icon: cube,
        missing: this.itemUsageMissing(),
        count: this.myItemUsageCount(),
        countText: formatNumber(this.myItemUsageCount(), this.locale, '1.2-2'),
        press: () => this.itemsClick.emit(),
      });
    }
    // This is a plain property and no signal, so a new listener does not recompute the list by
    // itself. A listener bound in the host's template is attached before the buttons are first
    // drawn.
    if (this.picturesPressed.observed) {
      buttons.push({
        caption: 'JobHistory.Pictures',
        icon: camera,
        count: this.pictureCount(),
        press: () => this.picturesPressed.next(),
      });
    }
    return buttons;
  });

  constructor() {
    // The effect runs again when another job history object is bound. Signals that refresh reads
    // after its first await are not tracked.
    effect(() => void this.refresh(this.jobHistory()));
  }

  private async refresh(jobHistory: JobHistoryEntity) {
    // The answers of a refresh that a newer job history has overtaken are dropped.
    const show = <T>(field: WritableSignal<T>, value: T) => {
      // The objects are compared by identity. If history B is bound while an answer for A is still
      // awaited, jobHistory() is B, and the rest of A's answers change nothing.
      if (jobHistory === this.jobHistory()) field.set(value);
    };
    const service = this.jobHistories;
    // This needs no waiting, so it is settled before the first await and does not lag behind the
    // figures.
    show(this.disabled, !service.canEdit(jobHistory));
    // The awaited argument is resolved before show is called, so the comparison with the current
    // history is made after the answer has come and not before.
    show(this.resourcesMissing, await service.isMissingMandatoryResources(jobHistory));
    show(this.resourceCount, service.getTotalResourceCount(jobHistory));
    show(this.myManhours, await service.getTotalManhoursUsedByCurrentUser(jobHistory));
    show(this.remarkMissing, await service.isMissingMandatoryRemark(jobHistory));
    show(this.remarksCount, service.getTotalResponseCount(jobHistory));
    show(this.myItemUsageCount, service.getTotalItemQuantity(jobHistory));
    show(this.pictureCount, service.getPictureCount(jobHistory));
    // Whether item usage is mandatory depends on the job as well, so this check gets both.
    const usageMissing = await service.isMissingMandatoryItemUsage(this.jobOfUsage(), jobHistory);
    show(this.itemUsageMissing, usageMissing);
  }

  /** Of a stored job the guid is enough: its job groups are read by it. */
  private jobOfUsage(): JobEntity {
    // With a guid in the route the draft is not asked for, and a bare entity with that guid is
    // used. Without one the draft is taken, and if there is none either, the result is an entity
    // whose guid is null.
    const draft = this.jobGuid === null ? this.jobCreator.getJobDraft() : undefined;
    return draft ?? Object.assign(new JobEntity(), { guid: this.jobGuid });
  }
}
