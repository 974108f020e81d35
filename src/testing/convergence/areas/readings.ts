import { TestBed } from '@angular/core/testing';
import { CounterReaderService } from '@/counters/services/counter-reader.service';
import { CounterService } from '@/counters/services/counter.service';
import { bookCounterReading } from '../../../../sandbox/readings.ts';
import { measure } from '../../test-readings';
import { pick, succeeds, type Area } from '../world';

/** Few counters, so that the user and his colleagues read the same ones. */
const COUNTERS = 3;

export const readings: Area = {
  user: [
    async (world) => {
      const counters = TestBed.inject(CounterService);
      const found = pick(world, (await counters.searchLike('')).slice(0, COUNTERS));
      if (!found) return undefined;
      const counter = (await counters.getByGuid(found.guid))!;
      const reading = counters.initializeNewReading(counter);
      const value = Math.ceil(Number(counter.latestReading ?? 0)) + world.ledger.nextAmount();
      reading.value = Number(value.toFixed(2));
      const { reason } = await TestBed.inject(CounterReaderService).validateNewReading(
        counter,
        reading,
      );
      if (reason !== 'AllOk') return undefined;
      await counters.saveReading(reading);
      world.ledger.add(`reading ${reading.value}`);
      return `counter ${counter.counterNo} reads ${reading.value}`;
    },
    async ({ ledger }) => {
      const value = ledger.nextAmount();
      if (!(await succeeds(measure('705-CL', value)))) return undefined;
      ledger.add(`reading ${value}`);
      return `measured ${value}`;
    },
  ],
  office: [
    async (world) => {
      const { state } = world.sandbox;
      const counter = pick(world, state.collection('counters').all().slice(0, COUNTERS));
      const value = Number(counter['latestReading'] ?? 0) + 30;
      const valueDate = new Date(Date.now() - 86_400_000 * world.draw(3)).toISOString();
      const guid = world.ledger.nextText();
      const reading = { guid, counterGuid: counter.guid, value, valueDate };
      bookCounterReading(state, counter.unitGuid!, reading);
      return `colleague reads counter ${String(counter['counterNo'])}: ${value}`;
    },
  ],
};
