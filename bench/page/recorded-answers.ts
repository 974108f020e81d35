import { nextPaint } from '@/tools/next-paint';

type Answer = Uint8Array<ArrayBuffer>;

const answers = new Map<string, Answer[]>();
const asked = new Map<string, number>();
const send = window.fetch.bind(window);
/** As many requests as a run that asks for news has under way at once. */
const AT_ONCE = 12;

/**
 * The server's answers are fetched once and come from memory afterwards, so that later runs measure
 * the client alone. What is asked several times in a run is answered in the same order again.
 */
window.fetch = async (input, init) => {
  const request = new Request(input, init);
  if (recordedAnswers.isOff || request.url.startsWith(location.origin)) return send(request);
  const key = `${request.method} ${request.url}`;
  const position = asked.get(key) ?? 0;
  asked.set(key, position + 1);
  const known = answers.get(key) ?? [];
  answers.set(key, known);
  if (!known[position]) {
    const response = await send(request);
    if (!response.ok) return response;
    known[position] = new Uint8Array(await response.arrayBuffer());
  }
  await recordedAnswers.wait();
  return toResponse(known[position]);
};

export const recordedAnswers = {
  isOff: false,

  /** Milliseconds that each answer takes. */
  delay: 0,

  rewind: () => asked.clear(),

  forget() {
    answers.clear();
    asked.clear();
  },

  async wait() {
    // No server answers before the next frame.
    await nextPaint();
    if (this.delay > 0) await new Promise((resolve) => setTimeout(resolve, this.delay));
  },

  async read(path = '') {
    const bodies = [...answers].filter(([key]) => key.includes(path)).flatMap(([, each]) => each);
    for (const answer of bodies) {
      if (answer.length > 0) await toResponse(answer).json();
    }
  },

  /** Asks for all of a run again and does nothing with it. */
  async askOnly() {
    const waiting = [...answers.values()].flat();
    const next = async (): Promise<void> => {
      const answer = waiting.shift();
      if (!answer) return;
      await this.wait();
      if (answer.length > 0) await toResponse(answer).json();
      return next();
    };
    await Promise.all(Array.from({ length: AT_ONCE }, next));
  },
};

function toResponse(answer: Answer): Response {
  return new Response(answer, { headers: { 'content-type': 'application/json' } });
}
