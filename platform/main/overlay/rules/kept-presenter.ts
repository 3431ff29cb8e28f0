import { isDeepStrictEqual } from 'node:util';
import { dispose } from '@corvantile/framework/disposable';
import { Emitter } from '@corvantile/framework/emitter';
import type { Timers } from '@corvantile/framework/time/waits';
import type { KeyChord, Presenter, PresenterEvents, Surface } from '../presenter.types';

/** The last is repeated. A presenter that cannot run here must not cost the game a process start every second. */
const RESTART_PAUSES_MS = [200, 1000, 1000, 5000, 30_000];
/** One that has lasted this long can run here: the stalls of a long match do not add up to the longest pause. */
const PROVEN_AFTER_MS = 60_000;

/** Keeps a presenter running while there is a surface. It tells it only what has changed, and a new one everything. */
export class KeptPresenter extends Emitter<PresenterEvents & { closed: [] }> {
  readonly #open: () => Presenter;
  readonly #clock: Timers;
  readonly #frames = new Map<number, Uint8Array>();
  #presenter: Presenter | undefined;
  #restart: Disposable | undefined;
  #probation: Disposable | undefined;
  #deaths = 0;
  #hearsKeys = false;
  #surfaces: Surface[] = [];
  #chords: KeyChord[] = [];

  constructor(open: () => Presenter, clock: Timers) {
    super();
    this.#open = open;
    this.#clock = clock;
  }

  arrange(surfaces: Surface[]): void {
    if (isDeepStrictEqual(surfaces, this.#surfaces)) return;
    this.#surfaces = surfaces;
    for (const id of this.#frames.keys())
      if (!surfaces.some((kept) => kept.id === id)) this.#frames.delete(id);
    if (surfaces.length === 0) this.#close();
    else if (this.#presenter) this.#presenter.arrange(surfaces);
    else if (!this.#restart) this.#start();
  }

  draw(surfaceId: number, png: Uint8Array): void {
    this.#frames.set(surfaceId, png);
    this.#presenter?.draw(surfaceId, png);
  }

  hearKeys(isOn: boolean): void {
    if (isOn === this.#hearsKeys) return;
    this.#hearsKeys = isOn;
    this.#presenter?.hearKeys(isOn);
  }

  swallow(chords: KeyChord[]): void {
    if (isDeepStrictEqual(chords, this.#chords)) return;
    this.#chords = chords;
    this.#presenter?.swallow(chords);
  }

  #start(): void {
    this.#restart = undefined;
    if (this.#deaths > 0) this.#probation = this.#clock.after(PROVEN_AFTER_MS, () => (this.#deaths = 0));
    const presenter = (this.#presenter = this.#open());
    const isCurrent = () => this.#presenter === presenter;
    presenter.on('pointer', (report) => isCurrent() && this.emit('pointer', report));
    presenter.on('key', (keyCode, isDown) => isCurrent() && this.emit('key', keyCode, isDown));
    presenter.on('died', (reason) => isCurrent() && this.#onDeath(reason));
    presenter.arrange(this.#surfaces);
    presenter.hearKeys(this.#hearsKeys);
    presenter.swallow(this.#chords);
    for (const [id, png] of this.#frames) presenter.draw(id, png);
  }

  #onDeath(reason: string): void {
    const pause = RESTART_PAUSES_MS[Math.min(this.#deaths++, RESTART_PAUSES_MS.length - 1)]!;
    this.#restart = this.#clock.after(pause, () => this.#start());
    this.#drop();
    this.emit('died', reason);
  }

  #close(): void {
    dispose(this.#restart);
    this.#restart = undefined;
    this.#deaths = 0;
    this.#drop();
  }

  #drop(): void {
    const presenter = this.#presenter;
    this.#presenter = undefined;
    dispose(this.#probation);
    dispose(presenter);
    this.emit('closed');
  }
}
