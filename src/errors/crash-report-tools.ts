/** What the app uses of the client, so that nothing else of it is loaded. */
export { BrowserClient, Scope, defaultStackParser, makeFetchTransport } from '@sentry/browser';
