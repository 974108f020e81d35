/*
 * Answers the options of the log-in's unit or those of the offices. Either kind is split over two
 * routes: one leaves out the image settings, the other gives nothing else.
 */
import { type Call, Refusal, type Route, unitOf } from '../router.ts';
import type { OptionsRecord } from '../data/options.ts';

function unitOptions(call: Call): OptionsRecord {
  const unit = unitOf(call);
  const options = call.installation.options.find((each) => each.unitGuid === unit.guid);
  if (!options) {
    throw new Refusal(400, `Unit ${unit.unitNo} has no options.`);
  }
  return options;
}

/**
 * Builds a new object from all fields but imageSettings; the stored options stay whole for the
 * route that answers the image settings.
 */
const withoutSettings = ({ imageSettings: _, ...options }: OptionsRecord) => options;

export const optionRoutes: Route[] = [
  { method: 'GET', path: 'Options', handle: (call) => withoutSettings(unitOptions(call)) },
  {
    method: 'GET',
    path: 'Options/imagesettings',
    since: '5.15.29',
    handle: (call) => unitOptions(call).imageSettings,
  },
  {
    method: 'GET',
    path: 'OptionsOffices',
    since: '5.15.18',
    handle: ({ installation }) => withoutSettings(installation.officeOptions),
  },
  {
    method: 'GET',
    path: 'OptionsOffices/imagesettings',
    since: '5.15.29',
    handle: ({ installation }) => installation.officeOptions.imageSettings,
  },
];
