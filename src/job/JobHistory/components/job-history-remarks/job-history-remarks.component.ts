/*
 * Lets the user write a remark on a job and edit or delete the other responses. Typing updates the
 * text at once and leaves it in a single waiting slot, from which one running save takes it until
 * the slot is empty. Edits and deletions in the list are stored first and shown afterwards. Both
 * ways end in store, which marks the response itself in create mode and writes a change log
 * otherwise.
 */
import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import {
  IonContent,
  IonHeader,
  IonList,
  IonListHeader,
  IonTextarea,
  ModalController,
} from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { JobChangeLogService } from '@/job/Job/services/job-change-log.service';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { isNullOrEmpty } from '@/tools/values';
import { JobHistoryResponseEntity } from '../../model/job-history-response.entity';
import type { JobHistoryEntity } from '../../model/job-history.entity';
import { JobHistoryComponentBase } from '../job-history-component.base';
import { JobHistoryResponseEditComponent } from '../job-history-response-edit/job-history-response-edit.component';
import { JobHistoryResponseThumbnailComponent } from '../job-history-response-thumbnail/job-history-response-thumbnail.component';

/** The user's own remark on a job, stored as it is typed, and what others remarked. */
@Component({
  selector: 'jobhistory-remarks',
  imports: [
    IonContent,
    IonHeader,
    IonList,
    IonListHeader,
    IonTextarea,
    JobHistoryResponseThumbnailComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './job-history-remarks.component.html',
  styleUrl: './job-history-remarks.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistoryRemarksComponent extends JobHistoryComponentBase {
  private readonly changeLog = inject(JobChangeLogService);
  private readonly modals = inject(ModalController);

  protected readonly myLatestResponse = signal<JobHistoryResponseEntity | undefined>(undefined);
  protected readonly otherResponses = signal<JobHistoryResponseEntity[]>([]);
  protected readonly text = signal('');
  private readonly textBox = viewChild(IonTextarea);
  /** Before that nothing on the page can take the focus. */
  private readonly isShown = signal(false);
  /** Waits to be stored. */
  private typed?: string;
  /**
   * Present while a save is running, so that a second one is not started beside it.
   */
  private saving?: Promise<void>;

  constructor() {
    super();
    // Runs after rendering and again when either signal changes. The page and the text box may be
    // ready in any order, and the later one brings the focus.
    afterRenderEffect(() => {
      if (this.isShown()) void this.textBox()?.setFocus();
    });
  }

  ionViewDidEnter() {
    this.isShown.set(true);
  }

  protected override async afterJobHistorySet(jobHistory: JobHistoryEntity) {
    // The user's own response is published before the others are loaded, because isMine compares
    // them with it.
    const own = await this.jobHistoryService.getLatestResponsesForCurrentUser(jobHistory);
    this.myLatestResponse.set(own);
    this.text.set(own.text ?? '');
    this.otherResponses.set(await this.jobHistoryService.getOtherResponses(jobHistory));
  }

  /**
   * Authors are compared and not objects, so an earlier response by the same user counts as the
   * user's own too.
   */
  protected isMine({ createUserGuid }: JobHistoryResponseEntity) {
    return createUserGuid === this.myLatestResponse()?.createUserGuid;
  }

  protected onChange(text: string) {
    this.text.set(text);
    this.typed = text;
    // A running save picks up the new text by itself, so another is started only if there is none.
    // The promise is cleared even after a failure, or later typing would never be stored.
    return this.finishBeforeLeaving(
      (this.saving ??= this.save().finally(() => (this.saving = undefined))),
    );
  }

  protected onEdit(response: JobHistoryResponseEntity) {
    return this.alone(async () => {
      const text = await JobHistoryResponseEditComponent.show(this.modals, {
        title: this.title(),
        text: response.text ?? '',
        readOnly: !this.canEditJobHistory() || !this.isMine(response),
      });
      // No text came back from the dialog, so nothing is stored.
      if (text === undefined) return;
      // The change is made on a copy. If storing fails, the response in the list still has its old
      // text, and on success the new object takes its place.
      const changed = Object.assign(new JobHistoryResponseEntity(), response, { text });
      await this.store(changed, false);
      this.otherResponses.update((all) =>
        all.map((other) => (other === response ? changed : other)),
      );
    });
  }

  protected async onDelete(response: JobHistoryResponseEntity) {
    // The response leaves the list only after this has succeeded.
    await this.store(response, true);
    this.otherResponses.update((all) => all.filter((other) => other !== response));
  }

  /** Of all that is typed while the device still stores, only the last text follows. */
  private async save() {
    while (this.typed !== undefined) {
      const text = this.typed;
      // The slot is emptied before the wait. If 'ab' and then 'abc' are typed while 'a' is being
      // stored, the loop goes on with 'abc' and skips 'ab'. Emptying it afterwards would lose
      // both.
      this.typed = undefined;
      // An emptied text is stored as a deletion. The same object is used each time, so typing
      // again turns the deletion back.
      await this.store(Object.assign(this.myLatestResponse()!, { text }), isNullOrEmpty(text));
    }
  }

  private async store(response: JobHistoryResponseEntity, deleted: boolean) {
    // A job in creation has no change log yet, so the flag on the response is enough.
    if (this.createMode()) response.deleted = deleted;
    else {
      await this.finishBeforeLeaving(this.changeLog.createChangeLogForResponses(response, deleted));
    }
  }
}
