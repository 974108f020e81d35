import { HttpErrorResponse, type HttpInterceptorFn, HttpResponse } from '@angular/common/http';
import { Observable } from 'rxjs';
import { postText } from '@/tools/device/server-calls';

/** The client reads an answer piece by piece and joins the pieces; large ones take half the time at once. */
export const postDirectly: HttpInterceptorFn = (request, next) => {
  const { body, headers, method, url } = request;
  if (method !== 'POST' || body instanceof FormData) return next(request);
  const given = Object.fromEntries(headers.keys().map((name) => [name, headers.get(name)!]));
  const text = typeof body === 'string' ? body : '';
  return new Observable((subscriber) => {
    const nobodyWaits = new AbortController();
    post(url, given, text, nobodyWaits.signal).then(
      (answer) => {
        subscriber.next(answer);
        subscriber.complete();
      },
      (error: unknown) => subscriber.error(error),
    );
    return () => nobodyWaits.abort();
  });
};

async function post(
  url: string,
  headers: Record<string, string>,
  text: string,
  nobodyWaits: AbortSignal,
) {
  const answer = await postText(url, headers, text, nobodyWaits).catch((error: unknown) => {
    throw new HttpErrorResponse({ url, status: 0, error });
  });
  const { status, body, isJson } = answer;
  if (status >= 200 && status < 300 && isJson) return new HttpResponse({ url, status, body });
  throw new HttpErrorResponse({ url, status, error: body });
}
