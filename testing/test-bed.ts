import type { EventKey } from '@corvantile/framework/keys';
import { onTestFinished } from 'vitest';
import { TracedBus, TracedClock } from './leftovers';

/**
 * A clock and a bus for one test. What is handed to `own` is disposed when the test ends, and a timer or a
 * listener that is still there afterwards fails the test, and tells where it was made.
 */
export function testBed() {
  const clock = new TracedClock();
  const bus = new TracedBus();
  const owned = new AsyncDisposableStack();
  onTestFinished(async () => {
    await owned.disposeAsync();
    const leftovers = [...clock.leftovers, ...bus.leftovers];
    if (leftovers.length > 0) throw new AggregateError(leftovers, 'see below');
  });

  /** The payloads of an event from now on. */
  function heard<Args extends unknown[]>(key: EventKey<Args>): Args[0][] {
    const payloads: Args[0][] = [];
    owned.use(bus.addEventListener(key, (...args) => payloads.push(args[0])));
    return payloads;
  }

  return {
    clock,
    bus,
    own: <T extends Disposable | AsyncDisposable>(value: T): T => owned.use(value),
    heard,
  };
}
