import { Injectable } from '@angular/core';

/** Whether the user, since he chose to fill out forms on the job screen, has had one open. */
@Injectable({ providedIn: 'root' })
export class FormsVisit {
  fromForms = false;
}
