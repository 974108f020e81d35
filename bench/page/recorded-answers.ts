import { nextPaint } from '@/tools/next-paint';

type Answer = Uint8Array<ArrayBuffer>;

const answers = new Map<string, Answer[]>();
const asked = new Map<string, number>();
const send = window.fetch.bind(window);

/**
 * The server's answers are fetched once and come from memory afterwards, so that later runs measure
 * the client alone. What is asked several times in a run is answered in the same order again.
 */
window.fetch = async (input, init) => {
  const request = new Request(input, init);
  if (request.url.startsWith(location.origin)) return send(request);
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
  // No server answers before the next frame.
  await nextPaint();
  return toResponse(known[position]);
};

export const recordedAnswers = {
  rewind: () => asked.clear(),

  forget() {
    answers.clear();
    asked.clear();
  },

  async read() {
    for (const answer of [...answers.values()].flat()) {
      if (answer.length > 0) await toResponse(answer).json();
    }
  },
};

function toResponse(answer: Answer): Response {
  return new Response(answer, { headers: { 'content-type': 'application/json' } });
}
