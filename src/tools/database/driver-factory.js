import { CapacitorDriver } from 'typeorm/browser/driver/capacitor/CapacitorDriver.js';
import { SqljsDriver } from 'typeorm/browser/driver/sqljs/SqljsDriver.js';

/** Stands in the bundle for the layer's own file, which brings a driver for every kind of database. */
export class DriverFactory {
  create(connection) {
    const Driver = connection.options.type === 'capacitor' ? CapacitorDriver : SqljsDriver;
    return new Driver(connection);
  }
}
