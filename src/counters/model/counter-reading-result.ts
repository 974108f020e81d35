export type ReadingErrorReason =
  | 'AllOk'
  | 'ValueAboveMaxCounterValue'
  | 'ReadingLowerThanLastReading'
  | 'ReadingBeforeLastReading'
  | 'ReadingLaterThanToday'
  | 'MissingReadingValue';

export type ReadingWarningReason = 'AllOk' | 'EventsPerDayExceeded' | 'MaxPercentDeviationExceeded';

/** Why a reading must not be saved; `AllOk` comes without a message. */
export interface CounterReadingError {
  reason: ReadingErrorReason;
  message?: string;
}

/** Why the user must confirm a reading. */
export interface CounterReadingWarning {
  reason: ReadingWarningReason;
  message?: string;
}
