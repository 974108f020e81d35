import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonButton, IonContent, IonFooter, IonHeader, IonToolbar } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { ReadingEntryComponent } from '@/shared/components/reading-entry.component';
import { ReadingsComponent, type ShownReading } from '@/shared/components/readings.component';
import { WithUnitPipe } from '@/shared/pipes/with-unit.pipe';
import { AlertService } from '@/shared/services/alert.service';
import { EventsService, listenTo } from '@/shared/services/events.service';
import { PlatformService } from '@/shared/services/platform.service';
import { TypedNumberService } from '@/shared/services/typed-number.service';
import { startOfToday } from '@/tools/date-helpers';
import { EventTopic } from '@/tools/event-topics';
import { LatestLoad } from '@/tools/latest-load';
import { NavigationService } from '@/tools/navigation.service';
import { OneAtATime } from '@/tools/one-at-a-time';
import type { CounterHistoryEntity } from '../../model/counter-history.entity';
import type { CounterEntity } from '../../model/counter.entity';
import { CounterReaderService } from '../../services/counter-reader.service';
import { CounterService } from '../../services/counter.service';

/** One counter: how it stands, what it is expected to show, and a new reading. */
@Component({
  selector: 'counter',
  imports: [
    DecimalPipe,
    IonButton,
    IonContent,
    IonFooter,
    IonHeader,
    IonToolbar,
    ReadingEntryComponent,
    ReadingsComponent,
    ToolbarComponent,
    TranslatePipe,
    WithUnitPipe,
  ],
  templateUrl: './counter.component.html',
  styleUrl: './counter.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CounterComponent {
  /** From the route. */
  readonly counterGuid = input.required<string>();

  private readonly counters = inject(CounterService);
  private readonly reader = inject(CounterReaderService);
  private readonly typedNumbers = inject(TypedNumberService);
  private readonly alerts = inject(AlertService);
  private readonly events = inject(EventsService);
  private readonly navigation = inject(NavigationService);
  private readonly translate = inject(TranslateService);
  protected readonly isPhone = inject(PlatformService).isPhone();

  /** `null` once it is known that there is no such counter any more. */
  protected readonly counter = signal<CounterEntity | null | undefined>(undefined);
  protected readonly savedReadings = signal<CounterHistoryEntity[]>([]);
  /** The average is the server's, which does not know all readings yet. */
  protected readonly awaitingSync = signal(false);
  protected readonly estimatedNow = computed(() =>
    this.counters.calculateExpectedValue(this.counter()),
  );
  protected readonly latestReading = computed(() => describeLatest(this.counter()));
  protected readonly measuringUnit = computed(() => this.counter()?.counterType?.measuringUnit);
  protected readonly limits = computed(() => listLimits(this.counter()));

  // The reading that the user enters. It outlives a load: the page's own events lead to some.
  protected readonly value = signal('');
  protected readonly valueDate = signal(startOfToday());
  protected readonly remark = signal('');

  private readonly loads = new LatestLoad();
  private readonly taps = new OneAtATime();

  constructor() {
    listenTo(EventTopic.RefreshLeftPanel, () => this.loadData());
  }

  ionViewWillEnter() {
    void this.loadData();
  }

  protected saveReading() {
    return this.taps.run(async () => {
      const counter = this.counter();
      const value = this.typedNumbers.read(this.value());
      if (!counter || value === undefined) return;
      const reading = this.counters.initializeNewReading(counter, this.valueDate());
      Object.assign(reading, { value, remark: this.remark() });
      if (!(await this.mayBeSaved(counter, reading))) return;
      await this.counters.saveReading(reading);
      this.value.set('');
      this.remark.set('');
      await this.loadData();
      this.events.publish(EventTopic.RefreshLeftPanel);
    });
  }

  protected async onDelete(reading: CounterHistoryEntity) {
    await this.counters.deleteReading(reading);
    await this.loadData();
    if (!this.isPhone) this.events.publish(EventTopic.RefreshLeftPanel);
  }

  protected goBack() {
    return this.navigation.NavigateMain('Counters');
  }

  private async loadData() {
    await this.loads.run(
      async () => {
        const counter = await this.counters.getByGuid(this.counterGuid());
        return {
          counter,
          savedReadings: counter ? await this.counters.getSavedReadings(counter) : [],
          pending: await this.counters.getCounterHistoriesToSubmit(),
        };
      },
      ({ counter, savedReadings, pending }) => {
        this.counter.set(counter ?? null);
        this.savedReadings.set(savedReadings);
        this.awaitingSync.set(pending.length > 0);
      },
    );
  }

  private async mayBeSaved(counter: CounterEntity, reading: CounterHistoryEntity) {
    const error = await this.reader.validateNewReading(counter, reading);
    if (error.message) {
      this.alerts.showError(error.message);
      return false;
    }
    const { message } = await this.reader.getWarningForNewReading(counter, reading);
    if (!message) return true;
    const [title, save, cancel] = ['Warning', 'Save', 'Cancel'].map(
      (key) => this.translate.instant(`General.${key}`) as string,
    );
    return this.alerts.showConfirmationDialog(title, message, save, cancel);
  }
}

function describeLatest(counter: CounterEntity | null | undefined): ShownReading[] {
  if (!counter?.hasLatestReading) return [];
  const {
    latestReading: value,
    latestReadingDate: valueDate,
    latestReadingRemark: remark,
  } = counter;
  return [{ value, valueDate, remark }];
}

/** Those that are set. */
function listLimits(counter: CounterEntity | null | undefined) {
  const type = counter?.counterType;
  const unit = type?.measuringUnit;
  return [
    { key: 'Counter.MaxValue', value: counter?.maxValue, unit },
    { key: 'Counter.MaxEventsPerDay', value: type?.maxEventsPerDay, unit },
    {
      key: 'Counter.PercentageAcceptableDeviation',
      value: type?.percentageAcceptableDeviation,
      unit: '%',
    },
  ].filter(({ value }) => value);
}
