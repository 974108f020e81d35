import type { CounterSeed, CounterTypeSeed, MeasurementSeed } from './seed.ts';

export const shipCounterTypes: CounterTypeSeed[] = [
  { no: 'RH', name: 'Running hours', unit: 'h', maxPerDay: 24, deviation: 100, trendDays: 30 },
  { no: 'START', name: 'Starts', unit: 'starts', maxPerDay: 200, deviation: 300, trendDays: 14 },
  { no: 'FLOW', name: 'Flow meter', unit: 'm³', deviation: 150, trendDays: 7 },
  { no: 'COUNT', name: 'Plain counter' },
];

export const shipCounters: CounterSeed[] = [
  { no: '601-RH', name: 'Main engine', type: 'RH', reading: 48213.5, daysAgo: 3, perDay: 17.4 },
  { no: '651.01-RH', name: 'Auxiliary engine no. 1', type: 'RH', reading: 21840, perDay: 11.5 },
  { no: '651.02-RH', name: 'Auxiliary engine no. 2', type: 'RH', reading: 22015.25, perDay: 12 },
  { no: '651.03-RH', name: 'Auxiliary engine no. 3', type: 'RH', reading: 19408, perDay: 9.75 },
  {
    no: '651.10-RH',
    name: 'Emergency generator',
    type: 'RH',
    reading: 312.4,
    daysAgo: 7,
    perDay: 0.15,
    remark: 'Weekly test, on load for an hour',
  },
  { no: '701.01-RH', name: 'Fuel oil purifier no. 1', type: 'RH', reading: 33120, perDay: 14 },
  { no: '701.02-RH', name: 'Fuel oil purifier no. 2', type: 'RH', reading: 32877, perDay: 10 },
  { no: '704-RH', name: 'Starting air compressor', type: 'RH', reading: 6120.5, perDay: 2.2 },
  { no: '704-ST', name: 'Starting air compressor', type: 'START', reading: 40982, perDay: 18 },
  { no: '705-RH', name: 'Auxiliary boiler, burner', type: 'RH', reading: 15230, perDay: 6.5 },
  {
    no: '701.05-FM',
    name: 'Fuel oil to the main engine',
    type: 'FLOW',
    reading: 99871.2,
    perDay: 28.5,
    max: 99999.9,
    restarts: true,
  },
  { no: '303-LIFT', name: 'Cargo hose crane, lifts', type: 'COUNT' },
];

export const shipMeasurements: MeasurementSeed[] = [
  {
    no: '601-CD',
    name: 'Main engine, crankshaft deflection',
    unit: 'mm',
    reading: -0.04,
    daysAgo: 88,
    remark: 'Cold engine, ship afloat',
  },
  { no: '601-FW', name: 'Main engine, cooling water nitrite', unit: 'ppm', reading: 1450 },
  {
    no: '601-LO',
    name: 'Main engine, lubricating oil used',
    unit: 'l',
    format: 'DailyConsumption',
    periodMandatory: true,
    reading: 212,
    period: '01-05-2026',
  },
  {
    no: '651-MDO',
    name: 'Auxiliary engines, gas oil used',
    unit: 't',
    format: 'MonthlyConsumption',
    reading: 48.6,
    daysAgo: 20,
    period: '12-2025',
  },
  { no: '705-CL', name: 'Auxiliary boiler, chloride', unit: 'ppm', reading: 35, daysAgo: 2 },
  { no: '802-V', name: 'Emergency batteries, voltage', unit: 'V', reading: 0, daysAgo: 30 },
  { no: '101.01-UT', name: 'Ballast tank 3 port, plate thickness', unit: 'mm' },
];
