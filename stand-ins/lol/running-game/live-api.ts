import { Emitter } from '@corvantile/framework/emitter';
import { RiotLcuGameInternalApiEndPoint } from '@corvantile/game-lol/live-data/live-client-data';
import type { CertificateRoot } from '../../kit/certificates';
import { Site } from '../../kit/site';
import type { Track } from '../../scripted-games/match-timeline';
import type { Chronicle } from './chronicle';
import { liveAnswerOf } from './live-record';

/**
 * The running game's own API. The real one has port 2999 and listens only during a game; this one holds a free port
 * for the whole run, since stories run side by side, and hangs up while there is no game.
 */
export class LiveApi extends Emitter<{ answered: [] }> implements AsyncDisposable {
  readonly #root: CertificateRoot;
  #site: Site | undefined;
  #game: Chronicle | undefined;
  #isAway = false;
  /** Since the player came back into the game. */
  #knownFrom = 0;

  constructor(root: CertificateRoot) {
    super();
    this.#root = root;
  }

  /** For its requests, and for other faults than being away. */
  get site(): Site {
    if (!this.#site) throw new Error('the live data API does not listen');
    return this.#site;
  }

  /** Gives the port. */
  async listen(): Promise<number> {
    this.#site = await Site.start({ identity: this.#root.issue('rclient') });
    this.#site.route(RiotLcuGameInternalApiEndPoint.ALL_GAME_DATA, (_request, raw) => {
      if (!this.#game || this.#isAway) return void raw.destroy();
      this.emit('answered');
      return Response.json(liveAnswerOf(this.#game, this.#game.match.time, this.#knownFrom));
    });
    return this.#site.port;
  }

  /** The game goes on meanwhile. */
  goAway(): void {
    this.#isAway = true;
  }

  comeBack(): void {
    this.#isAway = false;
  }

  /** Answers for this game from its loading screen until its process ends. */
  trackOf(game: Chronicle): Track {
    const { scenes } = game.match;
    const end = () => (this.#game = undefined);
    return {
      cues: [
        [scenes.loading, () => this.#answerFor(game, 0)],
        [scenes['game-over'] + 2, end],
      ],
      connectionChanged: (isConnected) => (isConnected ? this.#answerFor(game, game.match.time) : end()),
      end,
    };
  }

  #answerFor(game: Chronicle, knownFrom: number): void {
    this.#game = game;
    this.#knownFrom = knownFrom;
  }

  async [Symbol.asyncDispose](): Promise<void> {
    await this.#site?.[Symbol.asyncDispose]();
  }
}
