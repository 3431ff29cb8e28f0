import { Emitter } from '@corvantile/framework/emitter';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import type { Session } from '../devtools/session';
import { realTime } from '../real-time';

const VERDICT_LIMIT_MS = 5000;

/** The browser begins a tab for a link only after a real click, and uses that click up before a page can be asked. */
export class PopupBlocker {
  readonly #events = new Emitter<{ tab: [] }>();
  #unclaimedUrl: string | undefined;

  constructor(root: Session) {
    root.on('Target.targetCreated', ({ targetInfo }) => {
      this.#unclaimedUrl = targetInfo.url;
      this.#events.emit('tab');
    });
  }

  /** Whether it has just begun a tab for this address, or is about to. Each tab answers for one request. */
  async letsThrough(url: string): Promise<boolean> {
    const { promise, resolve } = Promise.withResolvers<boolean>();
    const claim = () => {
      if (this.#unclaimedUrl !== url) return;
      this.#unclaimedUrl = undefined;
      resolve(true);
    };
    using _listener = this.#events.on('tab', claim);
    claim();
    return await withTimeLimit(realTime, VERDICT_LIMIT_MS, promise).catch(() => false);
  }
}
