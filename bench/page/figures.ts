interface Figure {
  what: string;
  /** What its floor is. */
  against: string;
  /**
   * The highest ratio that is fast enough, where the floor is the least that somebody could do for the same
   * result. Another floor shows how the time grows, and judges nothing.
   */
  allowed?: number;
}

interface Comparison extends Figure {
  ours: (round: number) => Promise<number>;
  floor: (round: number) => Promise<number>;
}

type Round = [ours: number, floor: number];

const ROUNDS = 5;
/** Seconds beyond what is allowed that nobody notices, and that a busy machine adds to anything. */
const UNNOTICED = 0.05;
const COLUMNS = [44, 8, 8, 6, 8];

/** Prints one line for each figure as soon as it is known. */
export class Report {
  /** What is slower than allowed. */
  readonly tooSlow: string[] = [];

  constructor() {
    printLine('', 'time', 'floor', 'ratio', 'allowed', 'floor is');
  }

  /** Measures both in turns, so that whatever else the machine is doing meets both. */
  async compare({ ours, floor, ...figure }: Comparison): Promise<number> {
    const rounds: Round[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      rounds.push([await ours(round), await floor(round)]);
    }
    return this.judge(figure, rounds);
  }

  judge({ what, against, allowed = Infinity }: Figure, rounds: Round[]): number {
    const seconds = median(rounds.map(([time]) => time));
    const least = median(rounds.map(([, time]) => time));
    const ratio = median(rounds.map(([time, least]) => time / least));
    const texts = [inSeconds(seconds), inSeconds(least), ratio.toFixed(2)];
    const isTooSlow = ratio > allowed && seconds - least * allowed >= UNNOTICED;
    this.add(what, texts, allowed, isTooSlow, against);
    return seconds;
  }

  count(what: string, value: number, allowed = Infinity): void {
    this.add(what, ['', '', `${Math.round(value)}`], allowed, value > allowed);
  }

  private add(what: string, texts: string[], allowed: number, isTooSlow: boolean, against = '') {
    printLine(what, ...texts, Number.isFinite(allowed) ? `${allowed}` : '', against);
    if (isTooSlow) this.tooSlow.push(what);
  }
}

export function median(values: number[]): number {
  return values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)];
}

function inSeconds(value: number): string {
  return `${value.toFixed(value < 0.1 ? 3 : 2)} s`;
}

function printLine(what: string, ...cells: string[]): void {
  const texts = cells.map((cell, index) => cell.padStart(COLUMNS[index + 1] ?? 0));
  console.log([what.padEnd(COLUMNS[0]), ...texts].join('  ').trimEnd());
}
