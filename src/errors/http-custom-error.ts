import { HttpError } from './http-error';

/** A failed request whose message the app composed itself from the user's missing rights. */
export class HttpCustomError extends HttpError {}
