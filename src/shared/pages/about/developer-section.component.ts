import { JsonPipe } from '@angular/common';
import { HttpClient } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonBadge, IonIcon, IonItem, IonLabel, IonList } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { eyeOffOutline, eyeOutline } from 'ionicons/icons';
import { firstValueFrom } from 'rxjs';
import { AccordionComponent } from '@/shared/components/accordion.component';
import { PictureComponent } from '@/shared/document/components/picture/picture.component';
import { FileService } from '@/shared/document/services/file.service';
import { AlertService } from '@/shared/services/alert.service';
import { DataRemovalService } from '@/shared/services/data-removal.service';
import {
  type DatabaseDumpObject,
  DatabaseDumpService,
  type DumpedRow,
} from '@/shared/services/database-dump.service';
import { checkTranslations, type Texts, type TranslationCheck } from './translation-check';

/** What a developer wants to see of a running app: its database and the state of its texts. */
@Component({
  selector: 'developer-section',
  imports: [
    AccordionComponent,
    IonBadge,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    JsonPipe,
    PictureComponent,
    TranslatePipe,
  ],
  templateUrl: './developer-section.component.html',
  styles: `
    pre,
    .lines {
      margin: 0.5rem var(--gap);
      font-size: 0.8rem;
    }

    .row {
      display: flex;
    }

    .row > * {
      flex: 1;
      min-width: 0;
    }

    pre {
      padding: 0.75rem;
      overflow-x: auto;
      border-radius: var(--radius);
      background: var(--ground);
      content-visibility: auto;
    }

    .missing {
      color: var(--ion-color-danger);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeveloperSectionComponent {
  protected readonly showDebugDatabase = signal(false);
  protected readonly listObjects = signal<DatabaseDumpObject[]>([]);
  protected readonly openLists = signal<ReadonlyMap<string, DumpedRow[]>>(new Map());
  protected readonly translationCheck = signal<TranslationCheck | undefined>(undefined);
  protected readonly icons = { open: eyeOutline, closed: eyeOffOutline };

  private readonly dataRemoval = inject(DataRemovalService);
  private readonly dump = inject(DatabaseDumpService);
  private readonly translate = inject(TranslateService);
  private readonly http = inject(HttpClient);
  private readonly files = inject(FileService);
  private readonly alerts = inject(AlertService);

  protected async clearData() {
    await this.dataRemoval.clearData();
  }

  protected async toggleDebugDatabase() {
    this.showDebugDatabase.update((shown) => !shown);
    if (this.showDebugDatabase()) {
      this.openLists.set(new Map());
      this.listObjects.set(await this.dump.CreateDatabaseDump());
    }
  }

  protected async listClicked({ key, read }: DatabaseDumpObject) {
    const open = new Map(this.openLists());
    if (!open.delete(key)) {
      open.set(key, await read());
    }
    this.openLists.set(open);
  }

  protected async toggleDebugTranslations() {
    if (this.translationCheck()) {
      this.translationCheck.set(undefined);
      return;
    }
    const languages = await Promise.all(
      this.translate
        .getLangs()
        .map(async (language) => [language, await this.loadTexts(language)] as const),
    );
    this.translationCheck.set(checkTranslations(new Map(languages)));
  }

  protected async showMSDocList() {
    const files = await this.files.getAllMSDocuments();
    this.alerts.show('', String(files.length));
  }

  private loadTexts(language: string) {
    return firstValueFrom(this.http.get<Texts>(`./assets/i18n/${language}.json`));
  }
}
