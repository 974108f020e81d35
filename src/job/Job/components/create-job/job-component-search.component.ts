import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { ComponentSearchComponent } from '@/components/component-search/component-search.component';
import type { ComponentEntity } from '@/job/component/model/component.entity';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import type { JobEntity } from '../../model/job.entity';
import { setComponent } from '../../services/job-draft';
import { JobComponentBase } from '../job-component.base';

/** Where a new job is to be done. A tap chooses; one on the chosen component takes it back. */
@Component({
  selector: 'job-component-search',
  imports: [ComponentSearchComponent, IonHeader, ToolbarComponent, TranslatePipe],
  template: `
    <ion-header>
      <oxa-toolbar
        [title]="'Component.SelectComponent' | translate"
        [showBackButton]="true"
        (back)="goBack()"
      />
    </ion-header>
    @if (job(); as job) {
      <component-search
        [searchTitle]="'Component.Components' | translate"
        [pickedGuid]="job.componentGuid ?? ''"
        [unitGuid]="job.unitGuid ?? ''"
        (pick)="onChecked(job, $event)"
      />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobComponentSearchComponent extends JobComponentBase {
  protected override afterJobLoaded() {
    if (!this.job()) this.goBack();
  }

  protected onChecked(job: JobEntity, component: ComponentEntity) {
    setComponent(job, component.guid === job.componentGuid ? null : component);
    this.goBack();
  }
}
