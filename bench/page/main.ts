import './recorded-answers';
import { bootstrapApplication } from '@angular/platform-browser';
import { MyApp } from '@/app/app.component';
import { setUpDevice } from '@/testing/set-up-device';
import { ComponentMeasurements } from './areas/components';
import { FormMeasurements } from './areas/forms';
import { CounterMeasurements } from './areas/counters';
import { ItemMeasurements } from './areas/items';
import { JobMeasurements } from './areas/jobs';
import { RunMeasurements } from './areas/runs';
import { StockMeasurements } from './areas/stock';
import { watchFrames } from './frames';

/** What the driver can ask of the page, by area. What `prepare…` does must not count in what follows it. */
const areas = {
  components: ComponentMeasurements,
  forms: FormMeasurements,
  counters: CounterMeasurements,
  items: ItemMeasurements,
  jobs: JobMeasurements,
  runs: RunMeasurements,
  stock: StockMeasurements,
};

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

void start();
