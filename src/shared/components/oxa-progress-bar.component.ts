import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

@Component({
  selector: 'oxa-progress-bar',
  imports: [TranslatePipe],
  template: `
    <div
      class="outer"
      role="progressbar"
      aria-valuemin="0"
      aria-valuemax="100"
      [attr.aria-label]="'General.Updating' | translate"
      [attr.aria-valuenow]="rounded()"
    >
      <div class="inner" [style.width.%]="progress()">{{ rounded() }}%</div>
    </div>
  `,
  styles: `
    .outer {
      overflow: hidden;
      height: 1.75rem;
      border-radius: 1rem;
      background: var(--ion-color-light);
    }

    /* Never too narrow for its own text. */
    .inner {
      display: flex;
      align-items: center;
      justify-content: center;
      box-sizing: border-box;
      min-width: 15%;
      height: 100%;
      border-radius: 1rem;
      background: var(--ion-color-primary);
      color: var(--ion-color-primary-contrast);
      font-size: 0.875rem;
      font-weight: 700;
      transition: width 0.2s ease-out;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OxaProgressBarComponent {
  readonly progress = input(0);

  protected readonly rounded = computed(() => Math.round(this.progress()));
}
