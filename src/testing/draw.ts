/** A die that falls the same way again for the same seed: a number below `sides`. */
export type Draw = (sides: number) => number;

export function createDraw(seed: number): Draw {
  let state = (seed * 7919 + 13) % 2147483647;
  const draw = (sides: number) => {
    state = (state * 48271) % 2147483647;
    return Math.floor((state / 2147483647) * sides);
  };
  // Neighbours begin alike.
  for (let i = 0; i < 5; i++) draw(2);
  return draw;
}
