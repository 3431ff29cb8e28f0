import { dispose } from '@corvantile/framework/disposable';
import type { Point } from '@corvantile/framework/geometry';
import type { OffscreenEvents, OffscreenView, PointerInput } from '../../offscreen.types';
import type { Page } from '../../page.types';
import type { Session } from '../devtools/session';
import { HostEmitter } from '../host-emitter';
import { PagePointer } from './page-pointer';
import { watchPulse } from './pulse';
import { Screencast } from './screencast';

/** On a busy machine the page's script runs up to three frames ahead of its pictures. */
const NEXT_PAINT =
  '(async () => { for (let frame = 0; frame < 4; frame++) await new Promise(requestAnimationFrame); })()';

/** Takes frames from a page for as long as it is watched and alive. */
export class BrowserOffscreenView extends HostEmitter<OffscreenEvents> implements OffscreenView {
  readonly #page: Page;
  #session: Session | undefined;
  #pointer: PagePointer | undefined;
  #pulse: Disposable | undefined;
  #screencast: Screencast | undefined;
  #isWatched = false;
  #hasDocument = false;
  #isHung = false;
  #hasDrawn = false;

  constructor(page: Page) {
    super();
    this.#page = page;
    // Neither the browser's error page nor a document that its owner has not styled yet is ever pictured.
    page.on('dom-ready', () => setImmediate(() => this.#setHasDocument(!page.isDestroyed())));
    for (const end of ['navigated', 'process-gone', 'destroyed'] as const)
      page.on(end, () => this.#setHasDocument(false));
  }

  get isAnswering(): boolean {
    return this.#hasDocument && !this.#isHung;
  }

  get isLive(): boolean {
    return this.#hasDrawn;
  }

  /** The page has a new session, or has lost its browser. */
  follow(session: Session | undefined): void {
    this.#session = session;
    this.#setHasDocument(false);
  }

  setWatched(isWatched: boolean): void {
    if (this.#isWatched === isWatched) return;
    this.#isWatched = isWatched;
    this.#update();
  }

  hurry(): void {
    this.#screencast?.hurry();
  }

  async catchUp(): Promise<void> {
    while (this.#isWatched && !this.#page.isDestroyed()) {
      const screencast = this.#screencast;
      if (!screencast) await new Promise<void>((resolve) => this.once('changed', resolve));
      await this.#session?.evaluate(NEXT_PAINT).catch(() => {});
      if (!screencast || screencast !== this.#screencast) continue;
      await screencast.fresh().catch(() => {});
      // One that has ended meanwhile, for a page that hangs or goes elsewhere, has shown nothing.
      if (screencast === this.#screencast) return;
    }
  }

  async hover(point: Point | undefined): Promise<boolean> {
    return (await this.#pointer?.hover(point, this.#page.getZoomFactor(), () => this.hurry())) ?? false;
  }

  async input(input: PointerInput): Promise<void> {
    this.hurry();
    await this.#pointer?.input(input);
  }

  #setHasDocument(hasDocument: boolean): void {
    this.#hasDocument = hasDocument;
    dispose(this.#pointer);
    this.#pointer = hasDocument && this.#session ? new PagePointer(this.#session) : undefined;
    this.#update();
  }

  #update(): void {
    const session = this.#isWatched && this.#hasDocument ? this.#session : undefined;
    if (session) this.#pulse ??= watchPulse(session, (isBeating) => this.#onPulse(isBeating));
    else {
      dispose(this.#pulse);
      this.#pulse = undefined;
      this.#isHung = false;
    }

    if (session && !this.#isHung) this.#screencast ??= new Screencast(session, (png) => this.#onFrame(png));
    else {
      dispose(this.#screencast);
      this.#screencast = undefined;
      this.#hasDrawn = false;
    }
    this.emit('changed');
  }

  #onPulse(isBeating: boolean): void {
    this.#isHung = !isBeating;
    this.#update();
  }

  #onFrame(png: Uint8Array): void {
    this.emit('frame', png);
    if (this.#hasDrawn || !this.#screencast) return;
    this.#hasDrawn = true;
    this.emit('changed');
  }
}
