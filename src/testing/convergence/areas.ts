import { forms } from './areas/forms';
import { jobs } from './areas/jobs';
import { readings } from './areas/readings';
import { records } from './areas/records';
import { registrations } from './areas/registrations';
import { settings } from './areas/settings';
import { stock } from './areas/stock';

export const areas = { registrations, jobs, readings, stock, forms, records, settings };
