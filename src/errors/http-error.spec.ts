/*
 * Checks that a token's value is masked while the other query values stay readable.
 */
import { HttpError } from './http-error';

it('tells where a request went without what would open an account', () => {
  const { details } = new HttpError('No', 'https://ship/Documents/1?authToken=x8&size=2');
  expect(details).toBe('ApiURL: "https://ship/Documents/1?authToken=***&size=2"');
});
