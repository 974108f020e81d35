import { pick, type Area } from '../world';

const RIGHTS = [
  ...['JobHistory', 'Resource', 'JobGroup', 'Counter', 'Measure', 'SparePart'],
  ...['SparePartWarehouseTransaction', 'Component_Update', 'Job_Update'],
];
const OPTIONS = [
  'jobCopyTextToRemarkOnHistory',
  'transferResourceEstimateFromJobToJobHistory',
  'registerHoursOverDays',
];
const KINDS = [
  ...['components', 'items', 'counters', 'measurements', 'warehouses', 'resources', 'jobGroups'],
  ...['counterTypes', 'itemLocations', 'expectedFaults', 'jobTemplates', 'users'],
];
/** Work without them is refused for ever. */
const NEEDED = ['users', 'warehouses'];

/** What the office sets up, and the user only meets. */
export const records: Area = {
  user: [],
  office: [
    async (world) => {
      const kind = pick(world, KINDS);
      const collection = world.sandbox.state.collection(kind);
      const { guid, name } = pick(world, collection.all().slice(-12));
      if (world.draw(2) && !NEEDED.includes(kind)) {
        collection.remove(guid);
        return `office deletes ${String(name)} of ${kind}`;
      }
      const newName = `renamed ${world.ledger.nextText()}`;
      collection.change(guid, { name: newName });
      return `office renames ${String(name)} of ${kind} to ${newName}`;
    },
    async (world) => {
      const [account] = world.sandbox.state.accounts;
      const right = pick(world, RIGHTS);
      const others = account.rights.filter((each) => each !== right);
      const isNew = others.length === account.rights.length;
      account.rights = isNew ? [...others, right] : others;
      return `user ${isNew ? 'gets' : 'loses'} the right ${right}`;
    },
    async (world) => {
      const { options } = world.sandbox.state;
      const name = pick(world, OPTIONS);
      for (const each of options.all()) options.change(each.guid, { [name]: !each[name] });
      return `office switches ${name}`;
    },
    async ({ sandbox }) => {
      const { settings } = sandbox.state;
      if (settings.version === '5.15.32') return undefined;
      settings.version = '5.15.32';
      return 'the server is updated to 5.15.32';
    },
  ],
};
