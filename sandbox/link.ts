import type { ServerResponse } from 'node:http';
import { setTimeout as wait } from 'node:timers/promises';

/** Requests that travel together take turns with pieces of this size. */
const PIECE = 1_000;

/** A ship's link to the shore: every request takes its time, and all share what goes through. */
export class Link {
  /** What has gone through, both ways. */
  bytes = 0;
  requests = 0;
  private readonly latency: number;
  private readonly bytesPerSecond: number;
  private isFreeAt = 0;

  /** 600 and 256 are those of a usual satellite link. */
  constructor(milliseconds: number, kilobitsPerSecond: number) {
    this.latency = milliseconds;
    this.bytesPerSecond = (kilobitsPerSecond * 1000) / 8;
  }

  /** Until a request with a body of this length has arrived. */
  async bring(length: number): Promise<void> {
    this.requests++;
    await wait(this.latency);
    for (let sent = 0; sent < length; sent += PIECE) {
      await this.takeTurn(Math.min(PIECE, length - sent));
    }
  }

  async answer(response: ServerResponse, bytes: Uint8Array): Promise<void> {
    for (let sent = 0; sent < bytes.length; sent += PIECE) {
      const piece = bytes.subarray(sent, sent + PIECE);
      await this.takeTurn(piece.length);
      response.write(piece);
    }
    response.end();
  }

  private async takeTurn(length: number): Promise<void> {
    this.bytes += length;
    const now = performance.now();
    this.isFreeAt = Math.max(this.isFreeAt, now) + (length / this.bytesPerSecond) * 1000;
    await wait(this.isFreeAt - now);
  }
}
