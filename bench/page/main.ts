import './recorded-answers';
import { bootstrapApplication } from '@angular/platform-browser';
import { MyApp } from '@/app/app.component';
import { setUpDevice } from '@/testing/set-up-device';
import { ComponentMeasurements } from '../areas/components';
import { FormMeasurements } from '../areas/forms';
import { CounterMeasurements } from '../areas/counters';
import { HourMeasurements } from '../areas/hours';
import { ItemMeasurements } from '../areas/items';
import { JobMeasurements } from '../areas/jobs';
import { RunMeasurements } from '../areas/runs';
import { PhoneMeasurements } from '../areas/phone';
import { StartUpMeasurements } from '../areas/start-up';
import { StockMeasurements } from '../areas/stock';
import type { Devices } from './devices';
import { Report } from './figures';
import { watchFrames } from './frames';

/** What can be asked of the page, by area. What `prepare…` does must not count in what follows it. */
const areas = {
  runs: RunMeasurements,
  hours: HourMeasurements,
  jobs: JobMeasurements,
  items: ItemMeasurements,
  components: ComponentMeasurements,
  forms: FormMeasurements,
  stock: StockMeasurements,
  counters: CounterMeasurements,
  'start-up': StartUpMeasurements,
  phone: PhoneMeasurements,
};

/** The driver does it with the page of a device. */
declare function drive(device: string, method: string, values: unknown[]): Promise<unknown>;

type Measurement = (...values: unknown[]) => unknown;

/** Until the database has come to rest and its image is saved. */
const REST = 1500;
/** A longer time between two frames is seen. */
const SHORTEST_FREEZE = 50;

async function start() {
  const { injector } = await bootstrapApplication(MyApp, setUpDevice);
  const opened = Object.fromEntries(
    Object.entries(areas).map(([name, Area]) => [name, new Area(injector)]),
  ) as unknown as Record<string, Record<string, Measurement>>;

  /** The seconds are those that the clock shows, with the freeze that follows where `untilSaved`. */
  const bench = async (name: string, values: unknown[], untilSaved = false) => {
    const [area, method] = name.split('.');
    const begin = performance.now();
    const answer = await opened[area][method](...values);
    const time = performance.now() - begin;
    const freeze = untilSaved ? await longestFreeze() : 0;
    return { answer, seconds: (time + freeze) / 1000 };
  };
  Object.assign(window, { bench });
}

async function longestFreeze(): Promise<number> {
  let longest = 0;
  const stop = watchFrames((time) => (longest = Math.max(longest, time)));
  await new Promise((resolve) => setTimeout(resolve, REST));
  stop();
  return longest > SHORTEST_FREEZE ? longest : 0;
}

/** One page has no app: it measures those that have one, and answers what was too slow. */
async function measure(chosen: string[]): Promise<string[]> {
  const devices = new Proxy({} as Devices, {
    get: (_, device: string) =>
      new Proxy(
        {},
        {
          get:
            (_, method: string) =>
            (...values: unknown[]) =>
              drive(device, method, values),
        },
      ),
  });
  const report = new Report();
  for (const [name, area] of Object.entries(areas)) {
    if (chosen.length === 0 || chosen.includes(name)) await area.measure(report, devices);
  }
  return report.tooSlow;
}

if (location.hash === '#measure') Object.assign(window, { measure });
else void start();
