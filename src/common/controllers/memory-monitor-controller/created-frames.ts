/*
 * Keeps two tallies for a document: all frames it created, and those that ran in the page's own
 * process. A created frame first waits in `#settling`, where navigation events fill in its
 * address; when its timer fires, `#classify` takes it out and counts it. Disposing cancels the
 * waits, so frames that have not settled by then are not counted.
 */
import { dispose } from '@corvantile/framework/disposable';
import type { Clock } from '@corvantile/framework/time/clock';
import type { Frame, Page } from '@corvantile/platform/runtime/page.types';
import { type Counts, increment } from './diagnostics/counts';
import { frameKey, isWebUrl } from './diagnostics/frame-keys';
import type { PageProbe } from './diagnostics/page-probe';

/** A new frame is blank; where it goes, and into which process, shows a moment later. */
const FRAME_SETTLE_MS = 3000;
const MAX_FRAME_KEYS = 200;

/** Counts the frames that one document creates, by their kind. */
export class CreatedFrames implements Disposable {
  readonly all: Counts = new Map();
  readonly inProcess: Counts = new Map();

  readonly #page: Page;
  readonly #probe: PageProbe;
  readonly #clock: Clock;
  /**
   * By frame id; an entry lives only while its timer runs.
   */
  readonly #settling = new Map<string, { url: string; timer: Disposable }>();
  readonly #subscriptions = new DisposableStack();

  constructor(page: Page, probe: PageProbe, clock: Clock) {
    this.#page = page;
    this.#probe = probe;
    this.#clock = clock;
    this.#subscriptions.use(page.on('frame-created', (frame) => this.#countCreatedFrame(frame)));
    this.#subscriptions.use(
      page.on('navigation-started', ({ frame, url, isMainFrame, isSameDocument }) => {
        const settling = this.#settling.get(frame.id);
        // The first web address tells who asked for the frame; later ones are redirects.
        if (settling && !isMainFrame && !isSameDocument && !isWebUrl(settling.url)) settling.url = url;
      }),
    );
  }

  [Symbol.dispose](): void {
    this.#subscriptions.dispose();
    for (const { timer } of this.#settling.values()) dispose(timer);
    this.#settling.clear();
  }

  #countCreatedFrame({ id, name }: Frame): void {
    if (this.#settling.has(id)) return;
    this.#settling.set(id, {
      url: '',
      timer: this.#clock.after(FRAME_SETTLE_MS, () => this.#classify(id, name)),
    });
  }

  async #classify(id: string, nameAtCreation: string): Promise<void> {
    const url = this.#settling.get(id)?.url ?? '';
    this.#settling.delete(id);
    const live = this.#page.frames().find((frame) => frame.id === id);
    // A script may name its frame after creating it, so the live name goes first.
    const key = frameKey(url, live?.name ?? nameAtCreation);
    countKey(this.all, live ? key : `${key} [disposed]`);

    const isSameSite = !isWebUrl(url) || frameKey(url) === frameKey(this.#page.getUrl());
    // A frame that is gone cannot be probed, so its address alone decides. The key goes in
    // unmarked, to match that of live frames.
    if (isSameSite && (!live || (await this.#isInPageProcess(id)))) countKey(this.inProcess, key);
  }

  async #isInPageProcess(frameId: string): Promise<boolean> {
    return (await this.#probe.getProcessId(frameId)) === (await this.#probe.getProcessId());
  }
}

/**
 * At the limit known keys still grow, but new ones are dropped.
 */
function countKey(counts: Counts, key: string): void {
  if (counts.size < MAX_FRAME_KEYS || counts.has(key)) increment(counts, key);
}
