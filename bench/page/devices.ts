/** What the page answered, and the seconds that it took. */
export interface Measured<Answer> {
  answer: Answer;
  seconds: number;
}

interface RowsWatched {
  frames: number;
  withEmptyRow: number;
}

/** A page on which the app runs, with an installation of its own. The driver does what is asked here. */
export interface Device {
  /** Has the page do one of its measurements: `runs.run`, say. */
  call<Answer = void>(name: string, ...values: unknown[]): Promise<Answer>;
  /** With the seconds that the clock shows; `untilSaved` adds the freeze while the image is saved. */
  measure<Answer>(
    name: string,
    values?: unknown[],
    untilSaved?: boolean,
  ): Promise<Measured<Answer>>;
  seconds(name: string, ...values: unknown[]): Promise<number>;
  /** Until the database has come to rest and its image is saved. */
  rest(): Promise<void>;
  /** Fetches everything, as a new device does. Gives its longest time without a new frame. */
  firstRun(): Promise<Measured<number>>;
  /** Seconds until the user sees the job lists. */
  restart(): Promise<number>;
  /** Scrolls fast through the list of a screen while the page watches its rows. */
  scroll(screen: string): Promise<RowsWatched>;
  /** Puts a slow link between the device and its installation, or takes it away. */
  setLink(milliseconds?: number, kilobitsPerSecond?: number): Promise<void>;
  /** What has gone through the link since the last time. */
  readLink(): Promise<{ requests: number; bytes: number }>;
  /** What has crossed the bridge between a phone and its page since the last time. */
  readTraffic(): Promise<{ messages: number; longest: number }>;
}

/** Each is started when it is first asked for. */
export interface Devices {
  /** With all the data. */
  large: Device;
  /** With a tenth and a hundredth of it. */
  tenth: Device;
  small: Device;
  /** With 1,000 jobs, on a ship's link. */
  ship: Device;
  /** An Android phone with all the data. */
  phone: Device;
}
