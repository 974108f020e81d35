import { guidOf } from '../ids.ts';
import type { UnitRecord } from '../records.ts';

/** A person who can log in. The user records that clients see are made from it, one for each unit. */
export interface Account {
  login: string;
  password: string;
  userNo: string;
  name: string;
  /** Units by their number, the home unit first. */
  unitNos: string[];
  roles: { guid: string; name: string }[];
  rights: string[];
}

export const SHIP_NO = 'M/T 07';
export const PLANT_NO = 'P-12';

export function unitGuid(unitNo: string): string {
  return guidOf('unit', unitNo);
}

/** A person has a record of their own in each unit; the number is the same in all of them. */
export function userGuid(userNo: string, unitNo: string): string {
  return guidOf('user', userNo, unitNo);
}

export function sampleUnits(): UnitRecord[] {
  const unit = (unitNo: string, name: string, convertedToMultipleJobGroups: boolean) => ({
    guid: unitGuid(unitNo),
    unitGuid: unitGuid(unitNo),
    baseUnitGuid: null,
    deleted: false,
    unitNo,
    name,
    convertedToMultipleJobGroups,
  });
  return [unit(SHIP_NO, 'Nordlys Star', true), unit(PLANT_NO, 'Esbjerg Heat and Power', false)];
}

const ALL_RIGHTS = [
  'Component',
  'Component_Update',
  'Counter',
  'CounterType',
  'Counter_Update',
  'AllowEnterCounterValue',
  'Form_Update',
  'Job_CreateRunOnceJob',
  'Job_Update',
  'JobGroup',
  'JobHistory',
  'Measure',
  'Measure_Update',
  'Resource',
  'SparePart',
  'SparePartWarehouseTransaction',
];

const role = (name: string) => ({ guid: guidOf('role', name), name });

export const ROLES = {
  chiefEngineer: role('Chief engineer'),
  workPlanner: role('Work planner'),
  technician: role('Technician'),
};

export function sampleAccounts(): Account[] {
  return [
    {
      login: 'karlsen',
      password: 'nordlys',
      userNo: 'E-01',
      name: 'Maria Karlsen',
      unitNos: [SHIP_NO, PLANT_NO],
      roles: [ROLES.chiefEngineer, ROLES.workPlanner],
      rights: ALL_RIGHTS,
    },
    {
      login: 'nikos.p',
      password: 'esbjerg',
      userNo: 'T/14',
      name: 'Nikos Papadakis',
      unitNos: [PLANT_NO],
      roles: [ROLES.technician],
      rights: ['Component', 'Job_Update', 'JobHistory', 'Form_Update'],
    },
  ];
}
