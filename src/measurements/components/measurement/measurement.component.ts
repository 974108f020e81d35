import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import {
  IonBadge,
  IonButton,
  IonContent,
  IonFooter,
  IonHeader,
  IonInput,
  IonItem,
  IonToolbar,
} from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { ReadingEntryComponent } from '@/shared/components/reading-entry.component';
import { ReadingsComponent, type ShownReading } from '@/shared/components/readings.component';
import { ClearButtonNameDirective } from '@/shared/directives/clear-button-name.directive';
import { WithUnitPipe } from '@/shared/pipes/with-unit.pipe';
import { listenTo } from '@/shared/services/events.service';
import { InputValidatorService } from '@/shared/services/input-validator.service';
import { PlatformService } from '@/shared/services/platform.service';
import { TypedNumberService } from '@/shared/services/typed-number.service';
import { startOfToday } from '@/tools/date-helpers';
import { EventTopic } from '@/tools/event-topics';
import { NavigationService } from '@/tools/navigation.service';
import { OneAtATime } from '@/tools/one-at-a-time';
import type { MeasurementHistoryEntity } from '../../model/measurement-history.entity';
import type { MeasurementEntity } from '../../model/measurement.entity';
import { MeasurementService } from '../../services/measurement.service';
import { validateReadingPeriod } from '../../services/reading-period';

/** One measuring point: its latest reading, and a new one. */
@Component({
  selector: 'measurement',
  imports: [
    ClearButtonNameDirective,
    IonBadge,
    IonButton,
    IonContent,
    IonFooter,
    IonHeader,
    IonInput,
    IonItem,
    IonToolbar,
    ReadingEntryComponent,
    ReadingsComponent,
    ToolbarComponent,
    TranslatePipe,
    WithUnitPipe,
  ],
  templateUrl: './measurement.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MeasurementComponent {
  /** From the route. */
  readonly measurementGuid = input.required<string>();

  private readonly measurements = inject(MeasurementService);
  private readonly typedNumbers = inject(TypedNumberService);
  private readonly navigation = inject(NavigationService);
  protected readonly validator = inject(InputValidatorService);
  protected readonly isPhone = inject(PlatformService).isPhone();

  /** `null` once it is known that there is no such measuring point any more. */
  protected readonly measurement = signal<MeasurementEntity | null | undefined>(undefined);
  protected readonly savedReadings = signal<MeasurementHistoryEntity[]>([]);
  protected readonly latestReading = computed(() => describeLatest(this.measurement()));

  // The reading that the user enters.
  protected readonly value = signal('');
  protected readonly valueDate = signal(startOfToday());
  protected readonly readingPeriod = signal('');
  protected readonly remark = signal('');

  protected readonly format = computed(() => this.measurement()?.measurementTypeFormat);
  /** A period that cannot be entered is not asked for. */
  protected readonly lacksPeriod = computed(
    () =>
      !!this.format() &&
      this.measurement()?.measurementTypeReadingPeriodMandatory === true &&
      !this.readingPeriod(),
  );
  protected readonly readingValid = computed(
    () =>
      !!this.measurement() &&
      !!this.value() &&
      !this.lacksPeriod() &&
      (!this.readingPeriod() || validateReadingPeriod(this.format(), this.readingPeriod())),
  );

  private readonly taps = new OneAtATime();

  constructor() {
    // A run may have begun before the user has saved what he typed.
    listenTo(EventTopic.RefreshLeftPanel, () =>
      this.hasInput() ? this.loadData() : this.navigation.GoHome(),
    );
  }

  ionViewWillEnter() {
    void this.loadData();
  }

  protected saveReading() {
    return this.taps.run(async () => {
      const measurement = this.measurement();
      const value = this.typedNumbers.read(this.value());
      if (!measurement || value === undefined) return;
      await this.measurements.saveReading(
        Object.assign(this.measurements.initializeNewReading(measurement), {
          value,
          valueDate: this.valueDate(),
          readingPeriod: this.readingPeriod(),
          remark: this.remark(),
        }),
      );
      for (const entered of [this.value, this.readingPeriod, this.remark]) entered.set('');
      this.valueDate.set(startOfToday());
      await this.loadSavedReadings(measurement);
    });
  }

  protected async onDelete(measurement: MeasurementEntity, reading: MeasurementHistoryEntity) {
    await this.measurements.deleteReading(reading);
    await this.loadSavedReadings(measurement);
  }

  protected goBack() {
    return this.navigation.NavigateMain('Measurements');
  }

  private hasInput(): boolean {
    return [this.value, this.readingPeriod, this.remark].some((entered) => entered() !== '');
  }

  private async loadData() {
    const measurement = await this.measurements.getByGuid(this.measurementGuid());
    if (measurement) await this.loadSavedReadings(measurement);
    this.measurement.set(measurement ?? null);
  }

  private async loadSavedReadings(measurement: MeasurementEntity) {
    this.savedReadings.set(await this.measurements.getSavedReadings(measurement));
  }
}

function describeLatest(measurement: MeasurementEntity | null | undefined): ShownReading[] {
  if (!measurement?.hasLatestReading) return [];
  return [
    {
      value: measurement.latestReading,
      valueDate: measurement.latestReadingDate,
      readingPeriod: measurement.latestReadingPeriod,
      remark: measurement.latestReadingRemark,
    },
  ];
}
