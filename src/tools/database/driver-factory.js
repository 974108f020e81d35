import { CapacitorDriver } from 'typeorm/browser/driver/capacitor/CapacitorDriver.js';
import { SqljsDriver } from 'typeorm/browser/driver/sqljs/SqljsDriver.js';

/** Workaround (typeorm 1.1): its own file brings a driver for every kind of database. Without this, so does the app. */
export class DriverFactory {
  create(connection) {
    const Driver = connection.options.type === 'capacitor' ? CapacitorDriver : SqljsDriver;
    return new Driver(connection);
  }
}
