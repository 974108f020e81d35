import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { EnumValuePipe } from '@/shared/pipes/enum-value.pipe';
import type { JobEntity } from '../../model/job.entity';

/** Where the job stands in its life: three steps, the present one marked. */
@Component({
  selector: 'job-state',
  imports: [EnumValuePipe, IonIcon],
  template: `
    <ol>
      @for (step of steps(); track $index) {
        <li [class.reached]="step.reached" [attr.aria-current]="step.current ? 'step' : null">
          <ion-icon
            aria-hidden="true"
            [class.current]="step.current"
            [src]="'./assets/images/' + step.picture + '.svg'"
          />
          <span>{{ step.status | enumValue: 'JobStatus' }}</span>
        </li>
      }
    </ol>
    <p class="only-heard" role="status">{{ present().status | enumValue: 'JobStatus' }}</p>
  `,
  styleUrl: './job-state.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobStateComponent {
  readonly job = input.required<JobEntity>();

  protected readonly steps = computed(() => {
    const { status } = this.job();
    const present = status === 'NotActivated' ? 0 : status === 'Finalized' ? 2 : 1;
    return [
      { status: 'NotActivated', picture: 'job_first_state' },
      { status: 'Activated', picture: present === 2 ? 'job_second_state_2' : 'job_second_state' },
      { status: 'Finalized', picture: 'job_third_state' },
    ].map((step, index) => ({ ...step, reached: index <= present, current: index === present }));
  });
  /** A step that the user has just taken is heard, too. */
  protected readonly present = computed(() => this.steps().find(({ current }) => current)!);
}
