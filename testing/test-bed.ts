import { BaseEventBus } from '@corvantile/framework/event-bus';
import type { EventKey } from '@corvantile/framework/keys';
import { ManualClock } from '@corvantile/platform/clock/manual-clock';
import { expect, onTestFinished } from 'vitest';

/**
 * A clock and a bus for one test. What is handed to `own` is disposed when the test ends, and a timer or a
 * listener that is still there afterwards fails the test.
 */
export function testBed() {
  const clock = new ManualClock();
  const bus = new BaseEventBus();
  const owned = new AsyncDisposableStack();
  onTestFinished(async () => {
    await owned.disposeAsync();
    expect({ timers: clock.pendingTimers, listeners: bus.listenerCount() }).toEqual({
      timers: 0,
      listeners: 0,
    });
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
