import { setTimeout as delay } from 'node:timers/promises';

/** Asks until the answer is truthy and gives it. A failure counts as "not yet", and is told if time runs out. */
export async function until<T>(
  what: string,
  ask: () => T | Promise<T>,
  limitMs = 60_000,
): Promise<NonNullable<Exclude<T, false>>> {
  const deadline = performance.now() + limitMs;
  let cause: unknown;
  while (performance.now() < deadline) {
    try {
      const answer = await ask();
      if (answer) return answer as NonNullable<Exclude<T, false>>;
    } catch (error) {
      cause = error;
    }
    await delay(25);
  }
  throw new Error(`waited ${limitMs} ms in vain for ${what}`, { cause });
}
