import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  inject,
  input,
  output,
} from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward } from 'ionicons/icons';
import type { ComponentEntity } from '@/job/component/model/component.entity';
import { ComponentService } from '@/job/component/services/component.service';
import { FormatComponentStructurePipe } from '@/shared/pipes/component-structure.pipe';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { ScannerService } from '@/shared/components/scan-dialog/scanner.service';
import { OneAtATime } from '@/tools/one-at-a-time';

type Text = string | null | undefined;

/** The component that was chosen so far, and two ways to another: a search, and its label. */
@Component({
  selector: 'component-choice',
  imports: [FormatComponentStructurePipe, IonButton, IonIcon, NoNamePipe, TranslatePipe],
  template: `
    <button
      type="button"
      [attr.aria-label]="componentNo() || componentName() ? null : emptyLabel()"
      (click)="searchClick.emit()"
    >
      <span class="texts">
        <ng-content />
        <span class="name">{{ componentNo() | noname: componentName() }}</span>
        @if (structure(); as structure) {
          <span class="quiet">{{ structure | componentstructure }}</span>
        }
      </span>
      <ion-icon aria-hidden="true" [icon]="chevron" />
    </button>
    <ion-button fill="clear" [attr.aria-label]="'General.Scan' | translate" (click)="onQrClick()">
      <ion-icon slot="icon-only" src="./assets/images/qr_icon.svg" aria-hidden="true" />
    </ion-button>
  `,
  styleUrl: './component-choice.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ComponentChoiceComponent {
  readonly componentNo = input<Text>();
  readonly componentName = input<Text>();
  readonly structure = input<Text>();
  /** For screen readers, where nothing has been chosen yet and no caption stands beside it. */
  readonly emptyLabel = input<string>();
  /** A label of another unit is not known. */
  readonly unitGuid = input.required<string>();

  readonly searchClick = output<void>();
  readonly scanned = output<ComponentEntity>();

  protected readonly chevron = chevronForward;
  private readonly scanner = inject(ScannerService);
  private readonly components = inject(ComponentService);
  private readonly scans = new OneAtATime();
  private readonly life = inject(DestroyRef);

  protected onQrClick() {
    return this.scans.run(async () => {
      const code = await this.scanner.scan();
      const component = code && (await this.components.findByCode(code, this.unitGuid()));
      if (component && !this.life.destroyed) this.scanned.emit(component);
    });
  }
}
