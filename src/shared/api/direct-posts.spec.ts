import { HttpErrorResponse, HttpRequest, HttpResponse } from '@angular/common/http';
import { lastValueFrom, of } from 'rxjs';
import { postDirectly } from './direct-posts';

const device = vi.hoisted(() => ({
  isPluginAvailable: vi.fn(() => true),
  request: vi.fn(),
  post: vi.fn(),
  stop: vi.fn(),
  addListener: async () => undefined,
  isNativePlatform: () => true,
}));
vi.mock('@capacitor/core', (load) =>
  load<object>().then((core) =>
    Object.assign({}, core, {
      Capacitor: device,
      CapacitorHttp: device,
      registerPlugin: () => device,
    }),
  ),
);

const url = 'http://installation/Jobs/appRequest';
const byBrowser = new HttpResponse({ url, body: 'by the browser' });
const send = (method: string, body: unknown) =>
  lastValueFrom(postDirectly(new HttpRequest(method, url, body), () => of(byBrowser)));

describe('requests that the device sends', () => {
  it.each([
    ['JSON', { status: 200, text: '[1]' }, { body: [1] }],
    ['nothing', { status: 204, text: '' }, { body: null }],
    ['a refusal', { status: 400, text: '{"errors":[]}' }, { error: { errors: [] } }],
    ['a page of something else', { status: 200, text: '<p>' }, { error: '<p>' }],
  ])('answer %s as the browser would', async (_name, answer, expected) => {
    device.post.mockResolvedValueOnce(answer);
    const result = await send('POST', '{}').catch((error: unknown) => error);
    expect(result).toBeInstanceOf('error' in expected ? HttpErrorResponse : HttpResponse);
    expect(result).toMatchObject({ ...expected, status: answer.status, url });
  });

  it.each(['Content-Type', 'content-type'])('find the kind of an answer under %s', async (name) => {
    device.isPluginAvailable.mockReturnValueOnce(false);
    const headers = { [name]: 'application/json; charset=utf-8' };
    device.request.mockResolvedValueOnce({ status: 200, headers, data: [1] });
    expect(await send('POST', '{}')).toMatchObject({ body: [1] });
  });

  it('fail without a status when the server is out of reach', async () => {
    device.post.mockRejectedValueOnce(new Error('No route to host'));
    await expect(send('POST', '{}')).rejects.toMatchObject({ status: 0, url });
  });

  it('are taken back when nobody waits for the answer any more', async () => {
    device.post.mockResolvedValueOnce({ status: 200, text: '' });
    await send('POST', '{}');
    expect(device.stop).not.toHaveBeenCalled();
    device.post.mockReturnValueOnce(new Promise(() => undefined));
    const request = new HttpRequest('POST', url, '{}');
    postDirectly(request, () => of(byBrowser))
      .subscribe()
      .unsubscribe();
    expect(device.stop.mock.calls).toEqual([[{ id: device.post.mock.lastCall![0].id }]]);
  });

  it('leave files and questions without a body to the browser', async () => {
    expect(await send('POST', new FormData())).toBe(byBrowser);
    expect(await send('GET', null)).toBe(byBrowser);
  });
});
