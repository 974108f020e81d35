import { bootstrapApplication } from '@angular/platform-browser';
import { MyApp } from '@/app/app.component';
import { appConfig } from '@/app/app.config';
import { nameDialogs } from '@/tools/dialog-names';
import { keepFieldInView } from '@/tools/field-in-view';
import { ignoreStrayTaps } from '@/tools/stray-taps';

ignoreStrayTaps();
keepFieldInView();
nameDialogs();
bootstrapApplication(MyApp, appConfig).catch((error: unknown) => console.error(error));
