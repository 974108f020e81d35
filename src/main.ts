import { bootstrapApplication } from '@angular/platform-browser';
import { MyApp } from '@/app/app.component';
import { appConfig } from '@/app/app.config';
import { nameDialogs } from '@/tools/dialog-names';
import { keepFieldInView } from '@/tools/field-in-view';
import { hideScreensBehind } from '@/tools/layers';
import { ignoreStrayTaps } from '@/tools/stray-taps';
import { keepTabOrder } from '@/tools/tab-order';

ignoreStrayTaps();
keepFieldInView();
nameDialogs();
hideScreensBehind();
keepTabOrder();
bootstrapApplication(MyApp, appConfig).catch((error: unknown) => console.error(error));
