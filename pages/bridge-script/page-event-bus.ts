import type { PageEventBus } from '@corvantile/corv-shared/desktop/bridge/page-globals';
import { Channel } from '@corvantile/framework/bridge/channels';
import { toDisposable } from '@corvantile/framework/disposable';
import type { Listener } from '@corvantile/framework/emitter';
import { BaseEventBus } from '@corvantile/framework/event-bus';
import type { PageRuntime } from '@corvantile/platform-page/page-runtime.types';

/** A plain record, because an exposed object loses what it has from its class. */
export function createPageEventBus(runtime: PageRuntime): PageEventBus {
  const bus = new BaseEventBus({
    receive(type, deliver) {
      const stopListening = runtime.on(type, (...args) => {
        try {
          deliver(args);
        } catch {
          // Each listener's failure has been reported already.
        }
      });
      runtime.send(Channel.Subscribe, type);
      return toDisposable(() => {
        runtime.send(Channel.Unsubscribe, type);
        stopListening();
      });
    },
    send(type, args) {
      // An event travels on the channel of its name: a page must not speak on the bridge's own.
      if (!Object.values<string>(Channel).includes(type)) runtime.send(type, ...args);
    },
  });

  // One wrapper for each listener, so that it can be removed again.
  const wrappers = new WeakMap<object, Listener<unknown[]>>();
  const watched = (listener: Listener<never>) => {
    const wrapper = wrappers.get(listener) ?? reportingFailures(listener as Listener<unknown[]>, runtime);
    wrappers.set(listener, wrapper);
    return wrapper;
  };
  return {
    addEventListener: (type, listener) => void bus.addEventListener(type, watched(listener)),
    removeEventListener: (type, listener) => bus.removeEventListener(type, watched(listener)),
    addRemoteEventListener: (type, listener) => bus.addRemoteEventListener(type, watched(listener)),
    dispatchEvent: bus.dispatchEvent.bind(bus),
  };
}

/** The bridge script calls the listeners, so the page would never hear that one has failed. */
function reportingFailures(listener: Listener<unknown[]>, runtime: PageRuntime): Listener<unknown[]> {
  return (...args) => {
    try {
      const result = listener(...args);
      if (result instanceof Promise) result.catch((error: unknown) => runtime.raiseInPage(error));
    } catch (error) {
      runtime.raiseInPage(error);
      throw error;
    }
  };
}
