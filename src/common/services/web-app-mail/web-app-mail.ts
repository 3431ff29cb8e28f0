import { WindowKey } from '@corvantile/corv-shared/desktop/manifest/common-manifest';
import { dispose } from '@corvantile/framework/disposable';
import type { EventKey } from '@corvantile/framework/keys';
import type { Clock } from '@corvantile/framework/time/clock';
import type { MainEventBus } from '../../core/event-bus/main-event-bus';
import type { WindowControl } from '../windows-manager-service/windows-manager-service.types';

/** A page that comes later than this would jump to a place that the user has forgotten asking for. */
const MAIL_LIFE_MS = 30_000;

/**
 * Dispatches an event that sends the web app somewhere, but holds it back while the main window is closed or
 * still loading and would not hear it. The newest wins.
 */
export class WebAppMail implements Disposable {
  readonly #bus: MainEventBus;
  readonly #windows: Pick<WindowControl, 'getWindow'>;
  readonly #clock: Pick<Clock, 'after'>;
  #waiting: DisposableStack | undefined;

  constructor(bus: MainEventBus, windows: Pick<WindowControl, 'getWindow'>, clock: Pick<Clock, 'after'>) {
    this.#bus = bus;
    this.#windows = windows;
    this.#clock = clock;
  }

  dispatchEvent<Key extends EventKey>(type: Key, ...args: Key['__args']): void {
    dispose(this);
    const deliver = () => {
      // A live companion hears the event too, but has no place for the page that it names.
      const page = this.#windows.getWindow(WindowKey.CORV_WEB_ROOT)?.page;
      if (!page || !this.#bus.isHeardBy(page, type)) return false;
      dispose(this);
      this.#bus.dispatchEvent(type, ...args);
      return true;
    };
    if (deliver()) return;
    this.#waiting = new DisposableStack();
    this.#waiting.use(this.#bus.onPageSubscribed(type, deliver));
    this.#waiting.use(this.#clock.after(MAIL_LIFE_MS, () => dispose(this)));
  }

  [Symbol.dispose](): void {
    dispose(this.#waiting);
  }
}
