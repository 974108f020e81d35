import './recorded-answers';
import { bootstrapApplication } from '@angular/platform-browser';
import { MyApp } from '@/app/app.component';
import { appConfig } from '@/app/app.config';
import { KeyValueStore } from '@/tools/device/key-value-store';
import { Measurements } from './measurements';

declare global {
  interface Window {
    bench?: Measurements;
  }
}

/** The app as it is, without its guide for new users, and with a door for measurements. */
async function start() {
  await new KeyValueStore().set('openBefore', true);
  const { injector } = await bootstrapApplication(MyApp, appConfig);
  window.bench = new Measurements(injector);
}

void start();
