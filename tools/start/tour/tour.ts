import { setTimeout as delay } from 'node:timers/promises';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { Generation } from '@corvantile/framework/async/generation';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { answerConsent } from '@corvantile/stand-ins/sign-in/consent';
import type { TourGame, TourState } from '@corvantile/stand-ins/web-app/page/tour-state';
import { addressOpenedBy } from '../../../e2e/harness/sign-in';
import type { Stage } from '../../../e2e/harness/stage';
import { until } from '../../../e2e/harness/until';
import { lolRoute } from './lol-route.ts';
import type { Route, Stop } from './route.ts';
import { tftRoute } from './tft-route.ts';

const PAUSED_POLL_MS = 100;

interface PlayOptions {
  /** The index of the first stop to dwell on. */
  from?: number;
  afterStop?: (stop: Stop) => Promise<void>;
}

/** Shows a newcomer a whole match in a minute or two: it plays the scenes that matter, and leaps over the rest. */
export class Tour {
  readonly #stage: Stage;
  readonly #routes: Record<TourGame, Route>;
  /** One walk at a time: a new one overtakes the old, which ends at its next step. */
  readonly #walks = new SerialQueue();
  readonly #generation = new Generation();
  #place: { game: TourGame; index: number } | undefined;
  #status: TourState['status'] = 'idle';
  #failure: string | undefined;
  #isSigningIn = false;

  constructor(stage: Stage) {
    this.#stage = stage;
    this.#routes = { lol: lolRoute(stage), tft: tftRoute(stage) };
  }

  /** Meanwhile the tour itself answers the page that the app opens for the user's browser. */
  get isSigningIn(): boolean {
    return this.#isSigningIn;
  }

  get state(): TourState {
    const stops = this.#place ? this.#routes[this.#place.game].stops : [];
    return {
      ...this.#place,
      status: this.#status,
      scenes: stops.map(({ name }) => name),
      caption: this.#failure ?? stops[this.#place?.index ?? 0]?.caption,
    };
  }

  /** Goes on in the running match if the stop lies ahead, and else begins a new one. Settles at the tour's end. */
  play(game: TourGame, options: PlayOptions = {}): Promise<void> {
    const isCurrent = this.#generation.next();
    this.#status = 'playing';
    this.#failure = undefined;
    return this.#walks.add(async () => {
      try {
        if (isCurrent()) await this.#walk(game, options, isCurrent);
      } catch (error) {
        this.#place = undefined;
        if (isCurrent()) this.#failure = `The tour broke off: ${getErrorMessage(error)}`;
        throw error;
      } finally {
        if (isCurrent()) this.#status = 'idle';
      }
    });
  }

  setPaused(isPaused: boolean): void {
    if (this.#status !== 'idle') this.#status = isPaused ? 'paused' : 'playing';
  }

  /** Leaves the match where it stands, for a person to steer. */
  stop(): Promise<void> {
    return this.#end([]);
  }

  /** Ends the match too, and closes its game. */
  quit(): Promise<void> {
    return this.#end(Object.values(this.#routes));
  }

  /** The app helps only a signed-in user, and a player is in one game at a time. */
  async prepareFor(game: TourGame): Promise<void> {
    await this.#routes[game === 'lol' ? 'tft' : 'lol'].quit();
    const isSignedIn = () => this.#stage.callService<boolean>('auth-service', 'isAuthorized');
    if (await isSignedIn()) return;
    this.#isSigningIn = true;
    const address = await addressOpenedBy(this.#stage, () =>
      this.#stage.callService('auth-service', 'startAuth'),
    ).finally(() => (this.#isSigningIn = false));
    await (await fetch(await answerConsent(address))).text();
    await until('the sign-in', isSignedIn);
  }

  async #end(routesToQuit: Route[]): Promise<void> {
    const isCurrent = this.#generation.next();
    try {
      await this.#walks.add(async () => {
        this.#place = undefined;
        for (const route of routesToQuit) await route.quit();
      });
    } finally {
      // Only now, since the bar stops asking once the tour is idle.
      if (isCurrent()) this.#status = 'idle';
    }
  }

  async #walk(game: TourGame, { from = 0, afterStop }: PlayOptions, isCurrent: () => boolean): Promise<void> {
    const route = this.#routes[game];
    const first = this.#place?.game === game && this.#place.index < from ? this.#place.index + 1 : 0;
    if (first === 0) {
      this.#place = undefined;
      await route.quit();
      await this.prepareFor(game);
    }
    for (const [index, stop] of route.stops.entries()) {
      if (index < first || !isCurrent()) continue;
      this.#place = { game, index };
      await stop.reach();
      if (index >= from || stop.isNeverSkipped) await this.#dwell(route, stop, index >= from, isCurrent);
      if (isCurrent()) await afterStop?.(stop);
      await stop.leave?.();
    }
  }

  /** A pause holds only at a stop that was asked for, not at one on the way there. */
  async #dwell(route: Route, { seconds }: Stop, mayPause: boolean, isCurrent: () => boolean): Promise<void> {
    for (let left = seconds; left > 0 && isCurrent(); left--) {
      await delay(1000);
      while (mayPause && this.#status === 'paused' && isCurrent()) await delay(PAUSED_POLL_MS);
      await route.tick();
    }
  }
}
