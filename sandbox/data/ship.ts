import { SHIP_NO } from './accounts.ts';
import type { UnitSeed } from './seed.ts';
import { shipItems } from './ship-items.ts';
import { shipJobs } from './ship-jobs.ts';
import { shipCounters, shipCounterTypes, shipMeasurements } from './ship-readings.ts';

/** She lies at the quay in Esbjerg. */
const QUAY: [number, number] = [55.4608, 8.4322];
const along = (north: number, east: number): [number, number] => [QUAY[0] + north, QUAY[1] + east];

export const ship: UnitSeed = {
  unitNo: SHIP_NO,
  components: [
    {
      no: '1',
      name: 'Ship general',
      at: QUAY,
      parts: [
        {
          no: '101',
          name: 'Hull',
          parts: [
            { no: '101.01', name: 'Ballast tanks', type: 'TANK' },
            { no: '101.02', name: 'Cathodic protection', type: 'ELEC' },
          ],
        },
        {
          no: '102',
          name: 'Accommodation',
          parts: [
            { no: '102.01', name: 'Air conditioning plant', type: 'HVAC' },
            { no: '102.02', name: 'Galley equipment', type: 'GALLEY' },
          ],
        },
      ],
    },
    {
      no: '3',
      name: 'Cargo system',
      parts: [
        {
          no: '301',
          name: 'Cargo pumps',
          parts: [
            { no: '301.01', name: 'Cargo pump no. 1', type: 'PUMP', qr: 'NS-301-01' },
            { no: '301.02', name: 'Cargo pump no. 2', type: 'PUMP', qr: 'NS-301-02' },
            { no: '301.03', name: 'Stripping pump', type: 'PUMP', barricaded: 0xe53935 },
          ],
        },
        { no: '302', name: 'Inert gas generator', type: 'IGG' },
        { no: '303', name: 'Cargo hose crane', type: 'CRANE', at: along(0.0002, 0.0004) },
        { no: '304', name: 'Tank level gauging', type: 'ELEC' },
      ],
    },
    {
      no: '4',
      name: 'Ship equipment',
      parts: [
        {
          no: '401',
          name: 'Deck machinery',
          parts: [
            { no: '401.01', name: 'Provision crane', type: 'CRANE', at: along(-0.0004, 0.0001) },
            { no: '401.02', name: 'Windlass forward', type: 'WINCH', at: along(0.0007, 0.0002) },
            { no: '401.03', name: 'Mooring winch aft', type: 'WINCH', at: along(-0.0006, 0) },
          ],
        },
        {
          no: '402',
          name: 'Life-saving appliances',
          parts: [
            { no: '402.01', name: 'Free-fall lifeboat', type: 'LSA', at: along(-0.0007, 0.0001) },
            { no: '402.02', name: 'Rescue boat davit', type: 'LSA', at: along(-0.0003, -0.0001) },
          ],
        },
        {
          no: '403',
          name: 'Firefighting',
          parts: [
            { no: '403.01', name: 'Fire pump no. 1', type: 'PUMP', qr: 'NS-403-01' },
            { no: '403.02', name: 'Emergency fire pump', type: 'PUMP', qr: 'NS-403-02' },
            { no: '403.03', name: 'CO2 system engine room', type: 'FIRE' },
            { no: '403.04', name: 'Foam monitors on deck', type: 'FIRE' },
            { no: '403.05', name: 'Portable extinguishers', type: 'FIRE' },
          ],
        },
      ],
    },
    {
      no: '6',
      name: 'Machinery',
      parts: [
        {
          no: '601',
          name: 'Main engine',
          type: 'ENGINE',
          qr: 'NS-601',
          parts: [
            { no: '601.01', name: 'Cylinder unit no. 1', type: 'CYL' },
            { no: '601.02', name: 'Cylinder unit no. 2', type: 'CYL' },
            { no: '601.03', name: 'Cylinder unit no. 3', type: 'CYL' },
            { no: '601.04', name: 'Cylinder unit no. 4', type: 'CYL' },
            { no: '601.10', name: 'Turbocharger', type: 'TURBO' },
            { no: '601.11', name: 'Fuel injection system', type: 'FUEL' },
          ],
        },
        {
          no: '602',
          name: 'Shafting and propeller',
          parts: [
            { no: '602.01', name: 'Stern tube seal', type: 'SEAL' },
            { no: '602.02', name: 'Intermediate shaft bearing', type: 'BEARING' },
          ],
        },
        {
          no: '651',
          name: 'Auxiliary engines',
          parts: [
            { no: '651.01', name: 'Auxiliary engine no. 1', type: 'ENGINE', qr: 'NS-651-01' },
            { no: '651.02', name: 'Auxiliary engine no. 2', type: 'ENGINE', qr: 'NS-651-02' },
            { no: '651.03', name: 'Auxiliary engine no. 3', type: 'ENGINE', qr: 'NS-651-03' },
            { no: '651.10', name: 'Emergency generator', type: 'ENGINE' },
          ],
        },
      ],
    },
    {
      no: '7',
      name: 'Systems for machinery',
      parts: [
        {
          no: '701',
          name: 'Fuel oil system',
          parts: [
            { no: '701.01', name: 'Fuel oil purifier no. 1', type: 'PURIFIER', qr: 'NS-701-01' },
            { no: '701.02', name: 'Fuel oil purifier no. 2', type: 'PURIFIER', qr: 'NS-701-02' },
            { no: '701.05', name: 'Fuel oil booster unit', type: 'FUEL' },
          ],
        },
        {
          no: '702',
          name: 'Lubricating oil system',
          parts: [{ no: '702.01', name: 'Lubricating oil purifier', type: 'PURIFIER' }],
        },
        {
          no: '703',
          name: 'Cooling water system',
          parts: [
            { no: '703.01', name: 'Sea water cooling pump no. 1', type: 'PUMP' },
            { no: '703.02', name: 'Sea water cooling pump no. 2', type: 'PUMP' },
            { no: '703.05', name: 'Central cooler', type: 'COOLER' },
          ],
        },
        { no: '704', name: 'Starting air compressor', type: 'COMPRESSOR' },
        { no: '705', name: 'Auxiliary boiler', type: 'BOILER' },
        { no: '706', name: 'Oily water separator', type: 'SEPARATOR' },
        { no: '707', name: 'Sewage treatment plant', type: 'SEPARATOR' },
      ],
    },
    {
      no: '8',
      name: 'Electrical plant',
      parts: [
        { no: '801', name: 'Main switchboard', type: 'ELEC' },
        { no: '802', name: 'Emergency batteries', type: 'ELEC' },
        { no: '803', name: 'Fire detection system', type: 'ELEC' },
      ],
    },
  ],
  jobLists: [
    'Engine department',
    'Deck department',
    'Electrical',
    'Safety equipment',
    'Class and flag',
    'Reported from the app',
  ],
  jobGroups: [
    { no: '10', name: 'Inspection' },
    { no: '20', name: 'Overhaul' },
    { no: '30', name: 'Lubrication' },
    { no: '40', name: 'Class item', remarkAfterDays: 3 },
    { no: '50', name: 'Function test' },
    { no: '60', name: 'Breakdown' },
    { no: '90', name: 'Spare part control', needsItems: true, hidden: true },
  ],
  users: [
    { no: 'E-02', name: 'Jonas Lindqvist' },
    { no: 'E-03', name: 'Ramón Aquino' },
    { no: 'E-04', name: 'Søren Bjørnstad' },
    { no: 'E-11', name: 'Élodie Marchand' },
    { no: 'D-01', name: 'Captain Aage Holm' },
    { no: 'D-02', name: 'Eleni Vassiliou' },
    { no: 'D-07', name: 'Paolo Reyes' },
    { no: 'E-09', name: 'Henrik Dam', inactive: true },
  ],
  resources: [
    { no: 'ENG', name: 'Engine crew', isGroup: true },
    { no: 'DECK', name: 'Deck crew', isGroup: true },
    { no: 'SHORE', name: 'Shore workshop', remarks: 'Order through the superintendent' },
  ],
  expectedFaults: [
    { no: 'BRG', name: 'Worn bearing' },
    { no: 'CLOG', name: 'Clogged filter or strainer' },
    { no: 'CORR', name: 'Corrosion' },
    { no: 'ELEC', name: 'Electrical fault' },
    { no: 'LEAK', name: 'Leakage' },
    { no: 'VIB', name: 'Abnormal vibration' },
  ],
  procedures: [
    {
      no: 'PR-010',
      name: 'Lock-out and tag-out',
      text: 'Stop the equipment.\nSwitch off and lock the breaker.\nHang up the tag with your name.\nTry to start: nothing may move.',
      document: 'D-1010',
    },
    {
      no: 'PR-021',
      name: 'Piston overhaul',
      text: 'Let the unit cool down for 4 hours.\nRemove cylinder cover and exhaust valve.\nLift the piston with the lifting tool and measure rings, grooves and liner.\nEnter all measures in the remark.',
      document: 'D-1021',
    },
    {
      no: 'PR-034',
      name: 'Purifier bowl cleaning',
      text: 'Open the bowl with the special tool.\nClean discs and sliding bowl bottom.\nReplace all O-rings of the minor kit.\nCheck the height of the paring disc.',
    },
    {
      no: 'PR-042',
      name: 'Pump inspection',
      text: 'Check bearings for noise and heat.\nCheck the mechanical seal for leakage.\nRead suction and discharge pressure under load.',
    },
    {
      no: 'PR-055',
      name: 'Test of firefighting equipment',
      text: 'Tell the bridge before you start.\nCheck seals, pressure and date of the last service.\nTell the bridge when the equipment is ready again.',
      document: 'D-1055',
    },
  ],
  rules: [
    { no: 'SMS-7.2', subject: 'Permit to work' },
    { no: 'SMS-7.5', subject: 'Entry into enclosed spaces' },
    { no: 'SMS-9.1', subject: 'Critical equipment' },
  ],
  warehouses: [
    {
      no: 'ES',
      name: 'Engine store',
      locations: [
        {
          no: 'ES-A',
          name: 'Rack A',
          parts: [
            { no: 'ES-A1', name: 'Shelf A1' },
            { no: 'ES-A2', name: 'Shelf A2' },
          ],
        },
        { no: 'ES-B', name: 'Cabinet B', parts: [{ no: 'ES-B1', name: 'Drawer B1' }] },
        { no: 'FLOOR', name: 'On the floor' },
      ],
    },
    {
      no: 'DS',
      name: 'Deck store',
      locations: [
        { no: 'DS-01', name: 'Locker 1' },
        { no: 'FLOOR', name: 'On the floor' },
      ],
    },
    { no: 'SLOP', name: 'Slop chest', locations: [] },
  ],
  items: shipItems,
  counterTypes: shipCounterTypes,
  counters: shipCounters,
  measurements: shipMeasurements,
  jobs: shipJobs,
  jobTemplates: [
    {
      no: 'T-01',
      name: 'Pump repair',
      jobName: 'Repair pump',
      jobText: 'Find the cause, replace worn parts, test run for 30 minutes.',
      types: ['PUMP'],
      groups: ['60'],
      resources: ['ENG'],
    },
    {
      no: 'T-02',
      name: 'Engine fault',
      jobName: 'Trace engine fault',
      jobText: 'Read the alarm list, check the sensor first, then the system behind it.',
      types: ['ENGINE', 'CYL', 'TURBO', 'FUEL'],
      groups: ['60'],
      resources: ['E-02', 'ENG'],
    },
    {
      no: 'T-03',
      name: 'Deck machinery grease-up',
      jobName: 'Grease up',
      jobText: 'Grease all nipples until clean grease comes out. Wipe off the rest.',
      types: ['CRANE', 'WINCH'],
      groups: ['30'],
      resources: ['DECK'],
    },
  ],
};
