export type RandomChoices = ReturnType<typeof randomChoices>;

/** Chances that are the same for the same seed. */
export function randomChoices(seed: number) {
  let state = Math.imul(seed, 0x9e3779b1);
  /** From 0 to below 1. */
  function next(): number {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  }
  return {
    isLucky: (chance: number) => next() < chance,
    pick: <Value>(values: readonly Value[]): Value => values[Math.floor(next() * values.length)]!,
  };
}
