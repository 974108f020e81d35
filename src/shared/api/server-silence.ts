import { HttpErrorResponse } from '@angular/common/http';
import { Injectable, signal } from '@angular/core';
import { BehaviorSubject, defer, filter, finalize, map, race, type Observable } from 'rxjs';
import { answering } from '@/tools/device/server-calls';

/** So long the server may owe an answer before the user is asked whether to wait on. */
const PATIENCE = 60_000;
/** Nothing tells of a file on its way out: a slow link takes a second for so many bytes. */
const BYTES_PER_SECOND = 8_000;

/** Follows what the server owes an answer to. */
@Injectable({ providedIn: 'root' })
export class ServerSilence {
  /** For a minute there was no sign of life, not even a piece of an answer. */
  readonly isLong = signal(false);

  private readonly isGivenUp = new BehaviorSubject(false);
  private readonly brokenOff: Observable<never> = this.isGivenUp.pipe(
    filter(Boolean),
    map(() => {
      throw new HttpErrorResponse({ status: 0 });
    }),
  );
  /** By the size of the file that each carries. */
  private readonly requests = new Set<{ size: number }>();
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    answering.subscribe(() => this.waitAnew());
  }

  /** The same answer; when the user gives up, it breaks off like a connection. */
  follow<T>(answer: Observable<T>, file?: FormData): Observable<T> {
    return defer(() => {
      const request = { size: file ? sizeOf(file) : 0 };
      this.requests.add(request);
      this.waitAnew();
      const done = () => {
        this.requests.delete(request);
        this.waitAnew();
      };
      return race(this.brokenOff, answer).pipe(finalize(done));
    });
  }

  /** Nothing gets an answer any more, until `startAnew`. */
  giveUp(): void {
    this.isGivenUp.next(true);
  }

  startAnew(): void {
    this.isGivenUp.next(false);
  }

  private waitAnew(): void {
    clearTimeout(this.timer);
    this.isLong.set(false);
    if (this.requests.size === 0) return;
    const size = [...this.requests].reduce((sum, request) => sum + request.size, 0);
    const patience = PATIENCE + (size / BYTES_PER_SECOND) * 1000;
    this.timer = setTimeout(() => this.isLong.set(true), patience);
  }
}

function sizeOf(file: FormData): number {
  return [...file.values()].reduce(
    (sum, part) => sum + (typeof part === 'string' ? part.length : part.size),
    0,
  );
}
