/** Dialogs and menus have no address: the way to each, from the screen at a path of the route table. */
interface Way {
  path: string;
  /** What is tapped, one after the other. Texts differ by language. */
  taps: string[];
}

const ON_JOB = 'JobList/:jobListGuid/Job/:jobGuid';
const FORM = 'FormWizardPage/:id';
/** With a single form to fill in, it opens that. */
const NEW_FORM = `${ON_JOB}/JobActivationForms`;
const NEXT_PAGE = 'page-form-wizard ion-footer .main-action';
const STOCK = 'StockDetails/:itemGuid/:warehouseGuid/:itemLocationGuid';
const MENU = 'job-list-overview oxa-toolbar ion-buttons[slot=start] ion-button';

export const dialogs: Record<string, Way> = {
  menu: { path: 'JobLists', taps: [MENU] },
  'log-out question': { path: 'JobLists', taps: [MENU, '.bottom ion-item:last-child'] },
  scanner: { path: 'JobLists', taps: ['job-list-overview .scan'] },
  'new job': { path: 'JobLists', taps: ['oxa-toolbar ion-buttons[slot=end] ion-button'] },
  time: { path: `${ON_JOB}/JobHistoryResources`, taps: ['oxa-add-button button'] },
  remark: { path: `${ON_JOB}/JobHistoryRemarks`, taps: ['jobhistory-response-thumbnail ion-item'] },
  day: { path: 'Counters/:counterGuid', taps: ['oxa-day-input ion-item'] },
  'form, second page': { path: FORM, taps: [NEXT_PAGE] },
  'form, last page': { path: FORM, taps: [NEXT_PAGE, NEXT_PAGE] },
  'form, actions': {
    path: FORM,
    taps: ['page-form-wizard oxa-toolbar ion-buttons[slot=end] ion-button'],
  },
  'form, table': { path: FORM, taps: [NEXT_PAGE, 'form-field-table button'] },
  'form, signature': { path: NEW_FORM, taps: [NEXT_PAGE, 'form-field-signature button'] },
  'form, faults': { path: NEW_FORM, taps: [NEXT_PAGE, 'page-form-wizard .submit'] },
  'stock, actions': { path: STOCK, taps: ['stock-adjustment-card header ion-button'] },
  'stock, move': {
    path: STOCK,
    taps: ['stock-adjustment-card header ion-button', 'move-item-popover ion-item'],
  },
  'stock, unit': {
    path: STOCK,
    taps: [
      'stock-adjustment-card header ion-button',
      'move-item-popover ion-item',
      'stock-movement ion-item[button]',
    ],
  },
};

/** These screens show one thing of another that is open, which is one of the ways above. */
export const onlyWithin = [`${FORM}/`, `${STOCK}/`];
