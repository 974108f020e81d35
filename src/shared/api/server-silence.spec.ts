import { TestBed } from '@angular/core/testing';
import { NEVER, of } from 'rxjs';
import { NetworkState } from '@/tools/device/network-state';
import { answering } from '@/tools/device/server-calls';
import { ServerSilence } from './server-silence';

describe('the silence of a server', () => {
  let silence: ServerSilence;

  beforeEach(() => {
    vi.useFakeTimers();
    silence = TestBed.inject(ServerSilence);
  });
  afterEach(() => void vi.useRealTimers());

  const passes = (seconds: number) => {
    vi.advanceTimersByTime(seconds * 1000);
    return silence.isLong();
  };

  it('is long after a minute without any sign, and ends with one', () => {
    silence.follow(NEVER).subscribe();
    expect(passes(50)).toBe(false);
    answering.next();
    expect(passes(50)).toBe(false);
    silence.follow(of('another answer')).subscribe();
    expect(passes(59)).toBe(false);
    expect(passes(1)).toBe(true);
    answering.next();
    expect(silence.isLong()).toBe(false);
  });

  it('is none while nobody asks, and is longer while a file goes out on a slow link', () => {
    silence.follow(of('answer')).subscribe();
    expect(passes(100)).toBe(false);
    const file = new FormData();
    file.append('picture', 'x'.repeat(400_000));
    silence.follow(NEVER, file).subscribe();
    expect(passes(109)).toBe(false);
    expect(passes(2)).toBe(true);
  });

  it('ends what the device has slept through, but neither answers that flow nor files on their way out', () => {
    const ended = vi.fn();
    const wakeUp = () => TestBed.inject(NetworkState).connectionsLost.next();
    silence.follow(NEVER).subscribe({ error: ended });
    wakeUp();
    passes(9);
    answering.next();
    passes(9);
    expect(ended).not.toHaveBeenCalled();
    passes(1);
    expect(ended).toHaveBeenCalledOnce();

    const file = new FormData();
    file.append('picture', 'x'.repeat(400_000));
    silence.follow(NEVER, file).subscribe({ error: ended });
    wakeUp();
    passes(59);
    expect(ended).toHaveBeenCalledOnce();
    passes(1);
    expect(ended.mock.calls).toMatchObject([
      [{ name: 'TimeoutError' }],
      [{ name: 'TimeoutError' }],
    ]);
  });

  it('ends every request when the user gives up, and later ones until the next run', () => {
    const failures: unknown[] = [];
    const ask = () => silence.follow(NEVER).subscribe({ error: (error) => failures.push(error) });
    ask();
    silence.giveUp();
    ask();
    silence.startAnew();
    ask();
    expect(failures).toMatchObject([{ status: 0 }, { status: 0 }]);
  });
});
