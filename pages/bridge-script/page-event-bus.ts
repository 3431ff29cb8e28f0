import type { PageEventBus } from '@corvantile/corv-shared/desktop/bridge/page-globals';
import { Channel } from '@corvantile/framework/bridge/channels';
import { toDisposable } from '@corvantile/framework/disposable';
import { BaseEventBus } from '@corvantile/framework/event-bus';
import type { PageRuntime } from '@corvantile/platform-page/page-runtime.types';

/** A plain record, because an exposed object loses what it has from its class. */
export function createPageEventBus(runtime: PageRuntime): PageEventBus {
  const bus = new BaseEventBus({
    receive(type, deliver) {
      const stopListening = runtime.on(type, (...args) => deliver(args));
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
  return {
    addEventListener: (type, listener) => void bus.addEventListener(type, listener),
    removeEventListener: bus.removeEventListener.bind(bus),
    addRemoteEventListener: bus.addRemoteEventListener.bind(bus),
    dispatchEvent: bus.dispatchEvent.bind(bus),
  };
}
