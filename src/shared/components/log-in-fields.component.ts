import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { IonInput } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';

/** Where the user says who he is, as part of a form. */
@Component({
  selector: 'log-in-fields',
  imports: [IonInput, TranslatePipe],
  template: `
    <ion-input
      type="text"
      labelPlacement="stacked"
      autocomplete="username"
      autocapitalize="off"
      required
      [label]="'Settings.Login' | translate"
      [readonly]="readonly()"
      [value]="login()"
      (ionInput)="login.set($event.detail.value ?? '')"
    />
    <ion-input
      type="password"
      labelPlacement="stacked"
      autocomplete="current-password"
      required
      [label]="'Settings.Password' | translate"
      [readonly]="readonly()"
      [value]="password()"
      (ionInput)="password.set($event.detail.value ?? '')"
    />
  `,
  styles: ':host { display: contents; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LogInFieldsComponent {
  readonly login = model('');
  readonly password = model('');
  readonly readonly = input(false);
}
