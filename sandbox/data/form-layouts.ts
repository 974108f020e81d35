/*
 * Builds the pages of seven forms as plain data, once, when the module loads, out of the field
 * makers of form-fields.ts. A form is a list of pages and a page is a list of fields, and their
 * places are all that says where a field stands: contentOf in forms.ts turns them into Page and
 * SortOrder. Moving an entry therefore renumbers those after it. A field's name is the key by
 * which fillIn in form-records.ts looks up its answer, so it has to be unique within its form. The
 * way in is `layouts`, by template number.
 */
import {
  choice,
  column,
  contentDay,
  date,
  type Field,
  heading,
  line,
  lines,
  note,
  number,
  pick,
  pickColumn,
  pictures,
  reading,
  shown,
  signature,
  table,
  tick,
  yesNo,
} from './form-fields.ts';

/**
 * Passed as the keys of a field or column, or spread into them, to override the `Mandatory: false`
 * that the makers put in first. They copy the keys, so sharing this one object is harmless.
 */
const must = { Mandatory: true };

/**
 * The names of these three fields are fixed and just the caption of the first one varies, so a
 * form can take them once at most. They carry a Tag and no value.
 */
const head = (subject: string): Field[] => [
  shown('Subject', subject, { Tag: 'Subject' }),
  shown('ReportedBy', 'Reported by', { Tag: 'FormReportedBy' }),
  shown('ReportedOn', 'Reported on', { Tag: 'FormReportDate', IsDateTimeTag: true }),
];

/**
 * The limits also decide what a sample form contains, because fillIn answers a number with its
 * lower limit, or else its upper one: Hours becomes 1, Explosive, which has no minimum, becomes 1,
 * and Oxygen becomes 20.8. sampleForms answers Place and Work by name; if one is renamed here, the
 * sample silently falls back to the stock answer. The Gas table starts with no filled rows and one
 * empty one, so its TableRows is 0 + 1 = 1, and `open` lets the user add more.
 */
const hotWork: Field[][] = [
  [
    heading('H1', 'The work'),
    ...head('Work'),
    line('Place', 'Where will the work be done?', { ...must, MaxTextLength: 60 }),
    lines('Work', 'What will be done, and with which equipment?', {
      ...must,
      MinTextLength: 10,
      MaxTextLength: 1000,
    }),
    choice(
      'Kind',
      'Kind of work',
      { W: 'Welding', C: 'Cutting', G: 'Grinding', O: 'Open flame' },
      must,
    ),
    date('From', 'Valid from', {
      ...must,
      DateFormat: 'LocalizationDateTime',
      DynamicDateType: 'AfterToday',
      DynamicDateOffset: 2,
    }),
    number('Hours', 'For how many hours?', {
      ...must,
      NumberFormat: '##',
      MinNumberValue: 1,
      MaxNumberValue: 12,
      MeasureUnit: 'h',
    }),
  ],
  [
    heading('H2', 'Before the work begins'),
    note('Rule', '', {
      Value:
        'Nobody begins before every point on this page is answered.\r\n' +
        'The permit ends at once when the general alarm sounds.',
    }),
    tick('Informed', 'The officer on watch knows of the work', must),
    yesNo('Cleared', 'Is everything that burns removed or covered, on both sides of the bulkhead?'),
    yesNo('Hose', 'Is a fire hose laid out under pressure, with an extinguisher beside it?'),
    date('GasTest', 'When was the gas measured?', {
      ...must,
      DateFormat: 'DDMMYYYHHMM',
      DynamicDateType: 'BeforeToday',
      DynamicDateOffset: 1,
    }),
    number('Explosive', 'Flammable gas', { ...must, MeasureUnit: '% LEL', MaxNumberValue: 1 }),
    number('Oxygen', 'Oxygen', {
      ...must,
      NumberFormat: '##.#',
      MinNumberValue: 20.8,
      MaxNumberValue: 21,
      MeasureUnit: '%',
    }),
    pictures('Site', 'Pictures of the place before the work', must),
  ],
  [
    heading('H3', 'Fire watch and permission'),
    pick('Watch', 'Who keeps the fire watch?', {
      BOSUN: 'Bosun',
      AB1: 'Able seaman, port watch',
      AB2: 'Able seaman, starboard watch',
      FITTER: 'Fitter',
    }),
    table('Gas', 'Measured while the work goes on', {
      no: 'T-10',
      name: 'Gas',
      columns: [
        column('String', 'Place of measurement', must),
        column('Numeric', 'Share of oxygen', {
          ...must,
          NumericFormat: '##.#',
          NumericMinValue: 20.8,
          NumericMaxValue: 21,
          MeasureUnit: '%',
        }),
        pickColumn('Read by', ['Fire watch', 'Officer on watch']),
      ],
      emptyRows: 1,
      open: true,
    }),
    lines('Remarks', 'Remarks', { MaxTextLength: 500 }),
    signature('Responsible', 'Responsible for the work', must),
    signature('Officer', 'Chief officer'),
  ],
];

/**
 * The limits of Departure are fixed dates, worked out at load from 30 days back to 30 days ahead.
 * Each row of Checks fills just its first cell, which becomes Column0; the column is locked and
 * the table isn't open, so the five tests stay as they are. The counter numbers given to `reading`
 * must match numbers in shipCounters, or contentOf has no last reading to send along. Port,
 * DraughtFore and DraughtAft are answered by name in sampleForms.
 */
const preDeparture: Field[][] = [
  [
    heading('H1', 'Voyage'),
    ...head('Voyage'),
    line('Port', 'Port of departure', must),
    date('Departure', 'Departure', {
      ...must,
      DateFormat: 'YYYYMMDDHHMM',
      MinDateTime: contentDay(-30),
      MaxDateTime: contentDay(30),
    }),
    number('DraughtFore', 'Draught, fore', { ...must, NumberFormat: '##.##', MeasureUnit: 'm' }),
    number('DraughtAft', 'Draught, aft', { ...must, NumberFormat: '##.##', MeasureUnit: 'm' }),
  ],
  [
    heading('H2', 'Engine room'),
    table('Checks', 'Tested before departure', {
      no: 'T-11',
      name: 'Tests',
      columns: [
        column('String', 'What', { Locked: true }),
        column('Checkbox', 'Tested', { Mandatory: true }),
        pickColumn(
          'Result',
          ['In order', 'Fault, departure possible', 'Fault, no departure'],
          must,
        ),
        column('String', 'Remark'),
      ],
      rows: [
        ['Steering gear, both pumps, hard over to hard over'],
        ['Emergency generator, started and on load'],
        ['Main engine, ahead and astern on air'],
        ['Telegraph and telephones to the bridge'],
        ['Watertight doors and bilge alarms'],
      ],
    }),
  ],
  [
    heading('H3', 'Bunkers and hours'),
    table('Tanks', 'Sounded tanks', {
      no: 'T-12',
      name: 'Tanks',
      columns: [
        column('String', 'Tank', must),
        pickColumn('Fuel', ['Gas oil', 'Low-sulphur fuel oil', 'Lubricating oil']),
        column('Numeric', 'Volume', {
          ...must,
          SumColumn: true,
          NumericMinValue: 1,
          NumericMaxValue: 900,
          NumericFormat: '###.#',
          MeasureUnit: 'm³',
        }),
        column('Numeric', 'Temperature', { NumericFormat: '##', MeasureUnit: '°C' }),
        column('Date', 'Sounded on', { DateFormat: 'DDMMYYY', DateMaxValue: contentDay(0) }),
        column('Checkbox', 'Heated', { Default: 'True' }),
      ],
      emptyRows: 2,
      open: true,
    }),
    ...reading('601-RH', 'Main engine', '######.#'),
    ...reading('651.10-RH', 'Emergency generator', '#####.##'),
    signature('Chief', 'Chief engineer', must),
  ],
];

/**
 * One row of the deflection table for each, with its first cell filled in beforehand.
 */
const CYLINDERS = [1, 2, 3, 4, 5, 6, 7];
/**
 * Each position becomes a numeric column behind the Cylinder column, so the order here settles the
 * cell keys. 'Top' is at index 2 here and at 3 among the columns: its cells are ColumnDouble3 and
 * its ColumnNo is 4.
 */
const POSITIONS = ['Bottom, port', 'Port', 'Top', 'Starboard', 'Bottom, starboard'];

/**
 * Temperature, Trim and Load have no limits, so a sample form gets the stock number 8 for each.
 * The range of -0.5 to 0.5 belongs to the cells of the table, which fillIn doesn't touch.
 */
const deflection: Field[][] = [
  [
    heading('H1', 'Conditions'),
    shown('Component', 'Engine', { Tag: 'JobComponentName' }),
    shown('ComponentNo', 'Number of the engine', { Tag: 'JobComponentNo' }),
    shown('Job', 'Job', { Tag: 'JobNo' }),
    shown('JobTitle', 'Name of the job', { Tag: 'JobName' }),
    shown('JobText', 'Instruction', { Tag: 'JobDescription' }),
    shown('LastMeasured', 'Measured last', { Tag: 'MeasurementLatestReadingDate' }),
    date('Measured', 'Measured on', {
      ...must,
      DateFormat: 'YYYYMMDD',
      DynamicDateType: 'BeforeToday',
    }),
    number('Temperature', 'Temperature in the crankcase', {
      ...must,
      NumberFormat: '###',
      MeasureUnit: '°C',
    }),
    number('Trim', 'Trim', { MeasureUnit: 'm' }),
    number('Load', 'Cargo on board', { NumberFormat: '######', MeasureUnit: 't' }),
    choice('Afloat', 'The ship is', { A: 'Afloat', D: 'In dock' }, must),
  ],
  [
    heading('H2', 'Deflection between the webs'),
    table('Deflection', 'Clock readings', {
      no: 'T-21',
      name: 'Crankshaft deflection',
      columns: [
        column('String', 'Cylinder', { Locked: true }),
        ...POSITIONS.map((name) =>
          column('Numeric', name, {
            NumericMinValue: -0.5,
            NumericMaxValue: 0.5,
            NumericFormat: '#.###',
            MeasureUnit: 'mm',
          }),
        ),
      ],
      rows: CYLINDERS.map((cylinder) => [`Cylinder ${cylinder}`]),
    }),
    pictures('Clock', 'Pictures of the dial gauge'),
  ],
  [
    heading('H3', 'Judgement'),
    yesNo('Limits', 'Is every value within the limits of the manual?'),
    lines('Judgement', 'What follows from it?', { MaxTextLength: 2000 }),
    date('Next', 'Measure again before', {
      DateFormat: 'LocalizationDate',
      DynamicDateType: 'AfterToday',
    }),
    signature('Engineer', 'Measured by', must),
  ],
];

/**
 * Names need to be unique within one form, not across forms: Watch is a checkbox here and a
 * dropdown in the hot-work permit, and sample forms answer it with true here and with BOSUN there.
 */
const enclosedSpace: Field[][] = [
  [
    heading('H1', 'Before entry'),
    line('Place', 'Space to enter', must),
    yesNo('Ventilated', 'Has the space been ventilated?'),
    number('Oxygen', 'Oxygen', {
      ...must,
      MeasureUnit: '%',
      NumberFormat: '00.0',
      MinNumberValue: 20.8,
      MaxNumberValue: 21,
    }),
    tick('Watch', 'A watch stands at the entrance'),
  ],
  [
    heading('H2', 'Permit'),
    date('Until', 'Valid until', must),
    signature('Sign', 'Responsible officer', must),
  ],
];

/**
 * A single page still needs the outer list. Tight is mandatory although no keys are given, because
 * yesNo sets that by default.
 */
const inspection: Field[][] = [
  [
    heading('H1', 'Condition found'),
    shown('Job', 'Job', { Tag: 'JobNo' }),
    yesNo('Tight', 'Free of leaks?'),
    lines('Remark', 'Findings', { MaxTextLength: 2000 }),
    pictures('Pictures', 'Pictures'),
  ],
];

/**
 * The double brackets are one form with one page of two fields.
 */
const incident: Field[][] = [[lines('What', 'What happened?', must), date('When', 'When?', must)]];

/**
 * Each space becomes a page of the hull survey: 3 + 6 × 2 + 6 + 4 = 25 pages. The place in this
 * list is also the number in the names of the page's fields, so a space put in the middle renames
 * the fields of all spaces after it. Add new ones at the end to keep the names stable.
 */
const SPACES = [
  'Forepeak',
  'Chain locker, port',
  'Chain locker, starboard',
  ...[1, 2, 3, 4, 5, 6].flatMap((tank) => [
    `Ballast tank ${tank}, port`,
    `Ballast tank ${tank}, starboard`,
  ]),
  ...[1, 2, 3, 4, 5, 6].map((tank) => `Cargo tank ${tank}`),
  'Pump room',
  'Engine room, double bottom',
  'Steering gear room',
  'Afterpeak',
];

/**
 * Given straight to `map`, which supplies the space and its index. A page has 12 fields, so 25
 * spaces make 300; the page with the plates adds three more.
 */
const surveyOf = (space: string, index: number): Field[] => {
  // The same questions return on each page, and without the number one answer would fill them on
  // all pages. For 'Chain locker, port', at index 1, Coating becomes Coating2.
  const id = (name: string) => `${name}${index + 1}`;
  // Both choices below can share this, since the list of keys and texts is built anew for each
  // field.
  const condition = { G: 'Good', F: 'Fair', P: 'Poor' };
  // The empty keys given to yesNo matter: leaving them out would bring in its default, which is
  // mandatory. With `{}` the questions stay optional, so a surveyor may leave spaces unanswered.
  return [
    heading(id('Space'), space),
    choice(id('Coating'), 'Coating', condition),
    choice(id('Steel'), 'Steel', condition),
    yesNo(id('Cracks'), 'Free of cracks?', {}),
    yesNo(id('Buckling'), 'Free of buckling?', {}),
    yesNo(id('Pipes'), 'Pipes and sounding pipe sound?', {}),
    yesNo(id('Access'), 'Ladders and manhole safe?', {}),
    number(id('Anodes'), 'Anodes, left', { NumberFormat: '###', MeasureUnit: '%' }),
    number(id('Thinnest'), 'Thinnest plate', { NumberFormat: '##.#', MeasureUnit: 'mm' }),
    date(id('Entered'), 'Entered on', { DateFormat: 'LocalizationDate' }),
    line(id('By'), 'Entered by'),
    lines(id('Findings'), 'Findings', { MaxTextLength: 2000 }),
  ];
};

/** As long as forms get: some 300 fields, and a table of 200 rows. */
const hullSurvey: Field[][] = [
  ...SPACES.map(surveyOf),
  [
    heading('Plates', 'Thickness of the bottom plates'),
    table('Thickness', 'Ultrasonic measurements', {
      no: 'T-31',
      name: 'Plates',
      columns: [
        column('String', 'Plate', { Locked: true }),
        column('Numeric', 'As built', { Locked: true, NumericFormat: '##.#', MeasureUnit: 'mm' }),
        column('Numeric', 'Measured', { NumericFormat: '##.#', MeasureUnit: 'mm' }),
        column('Checkbox', 'To be renewed'),
      ],
      rows: Array.from({ length: 200 }, (_, index) => [
        `Strake ${'ABCDEFGH'[index % 8]}, frame ${20 + Math.floor(index / 8) * 4}`,
        index % 8 === 0 ? 18.5 : 16,
      ]),
    }),
    signature('Surveyor', 'Surveyed by', must),
  ],
];

/** By the number of the template; one list a page. */
export const layouts: Record<string, Field[][]> = {
  'F-10': hotWork,
  'F-11': preDeparture,
  'F-12': deflection,
  'F-13': hullSurvey,
  'F-20': enclosedSpace,
  'F-30': inspection,
  'F-40': incident,
};
