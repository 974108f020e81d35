import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { chevronForward } from 'ionicons/icons';

/**
 * A section that a tap on its title opens and closes. What carries the attribute `accordion-header`
 * stands at the end of the title's line; it is part of the button, so it has no buttons of its own.
 */
@Component({
  selector: 'accordion',
  imports: [IonIcon],
  template: `
    <button type="button" [attr.aria-expanded]="!collapsed()" (click)="collapsed.set(!collapsed())">
      <ion-icon aria-hidden="true" [icon]="icon" />
      <span class="title" [style.font-size]="titleSize()">{{ title() }}</span>
      <ng-content select="[accordion-header]" />
    </button>
    <div class="room" [inert]="collapsed()">
      <div class="content"><ng-content /></div>
    </div>
  `,
  styleUrl: './accordion.component.scss',
  host: { '[class.collapsed]': 'collapsed()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccordionComponent {
  readonly title = input('');
  readonly titleSize = input<string>();
  readonly collapsed = model(false);

  protected readonly icon = chevronForward;
}
