import { OptionsEntity } from './options.entity';

describe('OptionsEntity', () => {
  const options = Object.assign(new OptionsEntity(), {
    defaultImageDimension: 'DimensionOriginal',
    defaultImageQuality: 80,
    imageSettings: [
      { imageArea: 'Job', imageDimension: 'Dimension800x600' },
      { imageArea: 'Job', imageDimension: 'Dimension1280x960', imageQuality: 50 },
    ],
  });

  it('takes the first setting of an image area whole, else the defaults', () => {
    const job = options.getDefaultImageSettings('Job');
    expect([job.imageDimension, job.imageQuality]).toEqual(['Dimension800x600', undefined]);

    const history = options.getDefaultImageSettings('JobHistory');
    expect([history.imageDimension, history.imageQuality]).toEqual(['DimensionOriginal', 80]);
  });
});
