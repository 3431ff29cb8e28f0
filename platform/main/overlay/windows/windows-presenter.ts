import { dispose } from '@corvantile/framework/disposable';
import { Emitter } from '@corvantile/framework/emitter';
import type { Clock } from '@corvantile/framework/time/clock';
import type { Programs, RunningProgram } from '../../system/programs/programs.types';
import type { KeyChord, Presenter, PresenterEvents, Surface } from '../presenter.types';
import { encodeOrder } from './presenter/order-stream';
import {
  PING_MS,
  type PresenterNotice,
  type PresenterOrder,
  SILENCE_MS,
} from './presenter/presenter-protocol';

/** The presenter starts while a game loads, when the disk is busiest. */
const START_LIMIT_MS = 30_000;

/**
 * The app's half of the presenter. The windows belong to a process of its own (`presenter-script.ts`): a window whose
 * thread hangs still takes clicks, and only a process can be ended from outside.
 */
export class WindowsPresenter extends Emitter<PresenterEvents> implements Presenter {
  readonly #script: RunningProgram;
  readonly #pings: Disposable;
  /** The surfaces with a frame on its way, each with the newest one that waits behind it. */
  readonly #drawing = new Map<number, Uint8Array | undefined>();
  /** Held back until the first answer, so that no window exists while the limit is still the long one. */
  #early: PresenterOrder[] | undefined = [];
  /** Counted in pings and not by the clock, so that a stall of the app is not held against the presenter. */
  #unansweredMs = 0;
  #failure: string | undefined;

  constructor(programs: Pick<Programs, 'startScript'>, script: string, clock: Clock) {
    super();
    this.#script = programs.startScript(script, [], {
      input: true,
      onLine: (line) => this.#hear(JSON.parse(line) as PresenterNotice),
    });
    this.#pings = clock.every(PING_MS, () => this.#ping());
    this.#ping();
    void this.#script.ended.then(({ exitCode, error }) => {
      dispose(this.#pings);
      this.emit('died', this.#failure ?? error?.message ?? `it ended with code ${exitCode}`);
    });
  }

  arrange(surfaces: Surface[]): void {
    this.#order({ kind: 'arrange', surfaces });
  }

  draw(surfaceId: number, png: Uint8Array): void {
    const isBusy = this.#drawing.has(surfaceId);
    this.#drawing.set(surfaceId, isBusy ? png : undefined);
    if (!isBusy) this.#order({ kind: 'draw', surfaceId, png });
  }

  hearKeys(isOn: boolean): void {
    this.#order({ kind: 'hear-keys', isOn });
  }

  swallow(chords: KeyChord[]): void {
    this.#order({ kind: 'swallow', chords });
  }

  [Symbol.dispose](): void {
    this.removeAllListeners();
    dispose(this.#pings);
    this.#script.kill();
  }

  #ping(): void {
    if (this.#unansweredMs >= (this.#early ? START_LIMIT_MS : SILENCE_MS)) {
      this.#failure ??= 'it did not answer';
      return this.#script.kill();
    }
    this.#unansweredMs += PING_MS;
    this.#write({ kind: 'ping' });
  }

  #hear(notice: PresenterNotice): void {
    switch (notice.kind) {
      case 'pong':
        this.#unansweredMs = 0;
        for (const order of this.#early ?? []) this.#write(order);
        this.#early = undefined;
        break;
      case 'drawn': {
        const waiting = this.#drawing.get(notice.surfaceId);
        this.#drawing.delete(notice.surfaceId);
        if (waiting) this.draw(notice.surfaceId, waiting);
        break;
      }
      case 'pointer':
        this.emit('pointer', notice.report);
        break;
      case 'key':
        this.emit('key', notice.keyCode, notice.isDown);
        break;
      case 'failed':
        this.#failure = notice.reason;
    }
  }

  #order(order: PresenterOrder): void {
    if (this.#early) this.#early.push(order);
    else this.#write(order);
  }

  #write(order: PresenterOrder): void {
    for (const piece of encodeOrder(order)) this.#script.write(piece);
  }
}
