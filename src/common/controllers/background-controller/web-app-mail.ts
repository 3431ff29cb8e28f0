import { dispose } from '@corvantile/framework/disposable';
import type { EventKey } from '@corvantile/framework/keys';
import type { BackgroundServices } from './background-controller.types';

/** A page that comes later than this would jump to a place that the user has forgotten asking for. */
const MAIL_LIFE_MS = 30_000;

/** Holds a link's event back while the web app is still loading and would not hear it. The newest link wins. */
export class WebAppMail implements Disposable {
  readonly #services: Pick<BackgroundServices, 'bus' | 'pages' | 'clock'>;
  #waiting: DisposableStack | undefined;

  constructor(services: Pick<BackgroundServices, 'bus' | 'pages' | 'clock'>) {
    this.#services = services;
  }

  dispatchEvent<Key extends EventKey>(type: Key, ...args: Key['__args']): void {
    const { bus, pages, clock } = this.#services;
    const deliver = () => {
      dispose(this);
      bus.dispatchEvent(type, ...args);
    };
    if (pages.isHeardByPage(type)) return deliver();
    dispose(this);
    this.#waiting = new DisposableStack();
    this.#waiting.use(pages.onPageSubscribed(type, deliver));
    this.#waiting.use(clock.after(MAIL_LIFE_MS, () => dispose(this)));
  }

  [Symbol.dispose](): void {
    dispose(this.#waiting);
  }
}
