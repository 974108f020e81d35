import { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable, signal } from '@angular/core';
import {
  BehaviorSubject,
  defer,
  filter,
  finalize,
  map,
  race,
  startWith,
  switchMap,
  timer,
  TimeoutError,
  type Observable,
} from 'rxjs';
import { NetworkState } from '@/tools/device/network-state';
import { answering } from '@/tools/device/server-calls';

/** So long the server may owe an answer before the user is asked whether to wait on. */
const PATIENCE = 60_000;
/** An answer that came while the device slept is handed over in this time after it woke up. */
const LATE_ANSWER = 10_000;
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
  /** Without this, a run would wait for ever for an answer that was lost in the device's sleep. */
  private readonly lost: Observable<never> = inject(NetworkState).connectionsLost.pipe(
    // A run that went on behind other apps is not lost: its answers flow.
    switchMap(() => answering.pipe(startWith(undefined))),
    switchMap(() => timer(this.withUploads(LATE_ANSWER))),
    map(() => {
      throw new TimeoutError();
    }),
  );
  /** By the size of the file that each carries. */
  private readonly requests = new Set<{ size: number }>();
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    answering.subscribe(() => this.waitAnew());
  }

  /** The same answer, until the user gives up or the device has slept through it. */
  follow<T>(answer: Observable<T>, file?: FormData): Observable<T> {
    return defer(() => {
      const request = { size: file ? sizeOf(file) : 0 };
      this.requests.add(request);
      this.waitAnew();
      const done = () => {
        this.requests.delete(request);
        this.waitAnew();
      };
      return race(this.brokenOff, this.lost, answer).pipe(finalize(done));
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
    this.timer = setTimeout(() => this.isLong.set(true), this.withUploads(PATIENCE));
  }

  /** What answers may take while files are on their way out. */
  private withUploads(milliseconds: number): number {
    const size = [...this.requests].reduce((sum, request) => sum + request.size, 0);
    return milliseconds + (size / BYTES_PER_SECOND) * 1000;
  }
}

function sizeOf(file: FormData): number {
  return [...file.values()].reduce(
    (sum, part) => sum + (typeof part === 'string' ? part.length : part.size),
    0,
  );
}
