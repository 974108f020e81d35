/*
 * Holds the seed of the plant as one constant, with only its jobs kept in a module of their own.
 * Nothing is computed here; the record builders walk the lists and turn the numbers into guids and
 * links. Entries refer to each other by plain numbers: items to components and storage places,
 * counters to their types, job templates to component types, groups and resources. The compiler
 * does not check these references, so renumbering an entry means changing each place that names
 * it, the jobs included.
 */
import { PLANT_NO } from './accounts.ts';
import { plantJobs } from './plant-jobs.ts';
import type { UnitSeed } from './seed.ts';

/**
 * Order and omission both carry meaning. Components without `at` take the position above them: the
 * pumps of N1 lie at N1, while N has nothing above it and gets no coordinates. The first place in
 * `stock` becomes the standard warehouse, so item 10040 belongs to C with 5 pieces and has 1 more
 * in V4. Turbine oil names only C, so its line has no location. LAW requires a remark after 5 days
 * because it gives a number, and INS requires none. The reading of CO is dated yesterday for lack
 * of `daysAgo`, that of HEAT 12 days back.
 */
export const plant: UnitSeed = {
  unitNo: PLANT_NO,
  components: [
    {
      no: 'A',
      name: 'Power station',
      at: [55.4562, 8.4558],
      parts: [
        {
          no: 'A10',
          name: 'Boiler house',
          parts: [
            { no: 'A10-B1', name: 'Biomass boiler 1', type: 'BOILER', qr: 'EHP-A10-B1' },
            { no: 'A10-B2', name: 'Biomass boiler 2', type: 'BOILER', qr: 'EHP-A10-B2' },
            { no: 'A10-F1', name: 'Flue gas filter', type: 'FILTER' },
            { no: 'A10-C1', name: 'Wood chip conveyor', type: 'CONVEYOR', barricaded: 0xffb300 },
          ],
        },
        {
          no: 'A20',
          name: 'Turbine hall',
          parts: [
            { no: 'A20-T1', name: 'Steam turbine', type: 'TURBINE' },
            { no: 'A20-G1', name: 'Generator', type: 'ELEC' },
            { no: 'A20-K1', name: 'Overhead crane 25 t', type: 'CRANE' },
          ],
        },
        { no: 'A30', name: 'Heat accumulator', type: 'TANK', at: [55.4569, 8.4541] },
      ],
    },
    {
      no: 'N',
      name: 'District heating network',
      parts: [
        {
          no: 'N1',
          name: 'Pumping station Gjesing',
          at: [55.4987, 8.4512],
          parts: [
            { no: 'N1-P1', name: 'Circulation pump 1', type: 'PUMP', qr: 'EHP-N1-P1' },
            { no: 'N1-P2', name: 'Circulation pump 2', type: 'PUMP', qr: 'EHP-N1-P2' },
          ],
        },
        {
          no: 'N2',
          name: 'Pumping station Sædding',
          at: [55.4951, 8.4043],
          parts: [{ no: 'N2-P1', name: 'Circulation pump 1', type: 'PUMP' }],
        },
        { no: 'N3', name: 'Valve chamber Storegade', type: 'VALVE', at: [55.4689, 8.4497] },
        { no: 'N4', name: 'Valve chamber Hjerting', type: 'VALVE', at: [55.5231, 8.3626] },
        { no: 'N5', name: 'Heat exchanger Central Hospital', type: 'COOLER', at: [55.4676, 8.462] },
      ],
    },
  ],
  jobLists: ['Station', 'Network', 'Legal inspections', 'Reported from the app'],
  jobGroups: [
    { no: 'INS', name: 'Inspection' },
    { no: 'LAW', name: 'Legal inspection', remarkAfterDays: 5 },
    { no: 'REP', name: 'Repair', needsItems: true },
    { no: 'SRV', name: 'Service' },
  ],
  users: [
    { no: 'T-11', name: 'Kirsten Østergaard' },
    { no: 'T-12', name: 'Bo Madsen' },
    { no: 'T-15', name: 'Ingrid Thomsen' },
  ],
  resources: [
    { no: 'SMITH', name: 'Smithy', isGroup: true },
    {
      no: 'ELCON',
      name: 'Electrical contractor',
      remarks: 'Framework agreement, call two days ahead',
    },
  ],
  expectedFaults: [
    { no: '01', name: 'Leakage' },
    { no: '02', name: 'Noise or vibration' },
    { no: '03', name: 'Fault in control' },
  ],
  procedures: [
    {
      no: 'ARB-3',
      name: 'Work on hot pipes',
      text: 'Close both valves and lock them.\nWait until the pipe is below 40 °C.\nOpen the drain slowly.',
      document: 'D-5003',
    },
    {
      no: 'ARB-8',
      name: 'Going down into a chamber',
      text: 'Two persons, one stays above.\nMeasure oxygen and gas before and during the work.',
    },
  ],
  rules: [{ no: 'KLS-12', subject: 'Safety when working alone' }],
  warehouses: [
    {
      no: 'C',
      name: 'Central store',
      locations: [
        { no: 'C-1', name: 'Aisle 1' },
        { no: 'C-2', name: 'Aisle 2' },
      ],
    },
    { no: 'V4', name: 'Service van 4', locations: [] },
  ],
  items: [
    {
      no: '10040',
      name: 'Shaft seal 33 mm',
      unit: 'pcs',
      of: 'N1-P1',
      stock: { 'C/C-1': 5, V4: 1 },
    },
    { no: '10055', name: 'Coupling insert', unit: 'pcs', of: 'N1-P1', stock: { 'C/C-1': 8 } },
    { no: '10110', name: 'Gasket DN 150', unit: 'pcs', stock: { 'C/C-1': 40, V4: 6 } },
    { no: '10111', name: 'Gasket DN 200', unit: 'pcs', stock: { 'C/C-1': 22, V4: 4 } },
    { no: '10320', name: 'Filter bag', unit: 'pcs', of: 'A10-F1', stock: { 'C/C-2': 180 } },
    { no: '10400', name: 'Conveyor chain link', unit: 'pcs', of: 'A10-C1', stock: { 'C/C-2': 60 } },
    { no: '10512', name: 'Turbine oil', unit: 'l', stock: { C: 410.5 } },
    { no: '10601', name: 'Temperature sensor Pt100', unit: 'pcs', stock: { 'C/C-2': 9, V4: 2 } },
  ],
  counterTypes: [
    { no: 'RH', name: 'Operating hours', unit: 'h', maxPerDay: 24, deviation: 50, trendDays: 30 },
    { no: 'KM', name: 'Odometer', unit: 'km', maxPerDay: 900, deviation: 400, trendDays: 30 },
  ],
  counters: [
    { no: 'A10-RH', name: 'Boiler line 1', type: 'RH', reading: 71204, perDay: 22.8 },
    { no: 'N1-P1-RH', name: 'Network pump 1', type: 'RH', reading: 50118.5, perDay: 19 },
    { no: 'V4-KM', name: 'Service van 4', type: 'KM', reading: 148220, perDay: 62, max: 999999 },
  ],
  measurements: [
    {
      no: 'HEAT',
      name: 'Heat delivered',
      unit: 'MWh',
      format: 'MonthlyConsumption',
      periodMandatory: true,
      reading: 18240.5,
      period: '12-2025',
      daysAgo: 12,
    },
    { no: 'CO', name: 'Flue gas, carbon monoxide', unit: 'mg/m³', reading: 22 },
  ],
  jobs: plantJobs,
  jobTemplates: [
    {
      no: 'S-1',
      name: 'Leak in the network',
      jobName: 'Repair leak',
      jobText: 'Find the leak, close the section, repair, vent and open again.',
      types: ['VALVE', 'PUMP'],
      groups: ['REP'],
      resources: ['SMITH'],
    },
  ],
};
