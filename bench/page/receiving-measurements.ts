import { concat, lastValueFrom } from 'rxjs';
import { RequestBuilderService } from '@/shared/api/request/request-builder.service';
import type { SynchronizationStep } from '@/shared/services/synchronization/synchronization-base';
import { BareWriter, engine } from './engine';
import type { Device } from './devices';
import type { Report } from './figures';
import { Measurements } from './measurements';
import { recordedAnswers } from './recorded-answers';

/** An area whose steps of a run are measured alone. */
export abstract class ReceivingMeasurements extends Measurements {
  /** Those that the steps fill, each after the one to which its rows point. */
  protected abstract readonly tables: string[];
  protected abstract readonly controllers: string[];
  private bareWriter?: BareWriter;
  private isRecorded = false;

  async prepareReceiving() {
    if (!this.isRecorded) {
      // The answers of an earlier run may be those of a device that has everything.
      recordedAnswers.forget();
      this.forgetRows();
      await this.receive();
      this.isRecorded = true;
    }
    this.forgetRows();
    recordedAnswers.rewind();
  }

  async receive() {
    await lastValueFrom(concat(...(await this.getSteps())));
  }

  prepareReceivingBare() {
    this.bareWriter = new BareWriter(this.tables);
  }

  async receiveBare() {
    for (const controller of this.controllers) {
      await recordedAnswers.wait();
      await recordedAnswers.read(`/${controller}/search`);
    }
    this.bareWriter!.write();
  }

  private forgetRows() {
    for (const table of this.tables.toReversed()) engine().run(`DELETE FROM "${table}"`);
    // An earlier run may have asked for news only, and the steps alone ask as the last run did.
    this.get(RequestBuilderService).fullSynchronization = true;
  }

  protected abstract getSteps(): Promise<SynchronizationStep[]>;
}

/** An area's steps of a run on a new device. */
export function compareReceiving(report: Report, device: Device, area: string, what: string) {
  return report.compare({
    what,
    against: 'asking, reading the answers, prepared statements',
    allowed: 1.5,
    async ours() {
      await device.rest();
      await device.call(`${area}.prepareReceiving`);
      return device.seconds(`${area}.receive`);
    },
    async floor() {
      await device.call(`${area}.prepareReceivingBare`);
      return device.seconds(`${area}.receiveBare`);
    },
  });
}
