import { JobEntity } from '../../model/job.entity';
import { createMapPage, type DeviceOnMap } from './map-page';

describe('createMapPage', () => {
  const text = "Clean </script> the pump, $& and $' too";
  const jobs = [
    { jobNo: '1', gpsLatitude: 0, gpsLongitude: 12, componentGPSLatitude: 5, text },
    { jobNo: '2', gpsLatitude: 7, name: 'No place' },
    { name: 'Pump', componentNo: '601', componentGPSLatitude: 5, componentGPSLongitude: 6 },
  ].map((values) => Object.assign(new JobEntity(), { status: 'Activated' }, values));

  /** What the page's own scripts find. */
  const read = (device?: DeviceOnMap) => {
    const template = '<body>$1</body><!-- </body> -->';
    const page = createMapPage(template, { jobs, brand: 'KOLVANE', locale: 'en', device });
    const [, script] = /^<body>\$1<script>(.*?)<\/script><\/body><!-- <\/body> -->$/.exec(page)!;
    const names = 'var brand, jobs, currentLocation;';
    return new Function(`${names}${script}return { brand, jobs, currentLocation };`)();
  };

  it('hands over every job with a place, whatever its texts hold', () => {
    const common = { status: 'Activated', overdueDays: 0, nextDate: null, componentStructure: '' };
    expect(read()).toEqual({
      brand: 'KOLVANE',
      jobs: [
        { latitude: 0, longitude: 12, no: '1', name: '', description: text, componentNoName: '' },
        {
          latitude: 5,
          longitude: 6,
          no: null,
          name: 'Pump',
          description: '',
          componentNoName: '601',
        },
      ].map((job) => ({ ...common, ...job })),
      currentLocation: undefined,
    });
  });

  it('tells where the device is', () => {
    const position = { latitude: 57.1, longitude: 10.2, accuracy: 5 };
    expect(read({ position, radius: 25_000, fillColor: '#00ace9' }).currentLocation).toEqual({
      lat: 57.1,
      lng: 10.2,
      radius: 25_000,
      fillColor: '#00ace9',
    });
  });

  it('leaves a page alone that has no place for the jobs', () => {
    expect(createMapPage('<p>', { jobs, brand: 'KOLVANE', locale: 'en' })).toBe('<p>');
  });
});
