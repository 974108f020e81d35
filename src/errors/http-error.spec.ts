import { HttpError } from './http-error';

describe('HttpError', () => {
  it('describes the request without what would open an account', () => {
    const body = {
      login: 'karlsen',
      password: 'nordlys',
      unitNo: '10',
      inner: { authToken: 'x7' },
    };
    const { details } = new HttpError('No', 'https://ship/Documents/1?authToken=x8&size=2', body);
    expect(details).toBe(
      'ApiURL: "https://ship/Documents/1?authToken=***&size=2" - Http body: {"unitNo":"10","inner":{}}',
    );
  });
});
