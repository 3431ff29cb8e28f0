import { HOUR, MINUTE } from '@corvantile/corv-shared/common/consts/time';
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import type { Clock } from '@corvantile/framework/time/clock';
import { ALL_DAY, Restraint } from '@corvantile/framework/time/try-again';
import { sleep } from '@corvantile/framework/time/waits';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import type { PostGameClientData } from '@corvantile/game-lol/post-game/data-source';
import { getLogger, LolLoggingCategory } from '../logging';
import type { ClientMatchReader } from './client-data';
import type { MatchFinisher } from './match-finisher';
import type { LolLcPostGameDataStorageImpl } from './post-game-storage';
import { canClientTell, playerOf, type UnfinishedMatch } from './unfinished-match';

const logger = getLogger(LolLoggingCategory.LolPostGameController);

/** How long the player waits for the match just played, and all else with him. The client mostly has it in seconds. */
const EAGER_MS = MINUTE;
const EAGER_PAUSE_MS = 500;
const LONGEST_PAUSE_MS = 5 * MINUTE;
/** A match that began longer ago is an old one: nobody waits for its result, and the client may never have it. */
const OLD_AFTER_MS = 3 * HOUR;

type Found = [UnfinishedMatch, PostGameClientData];

/**
 * Between matches, asks the client for each match that has no result yet, and has it finished. `UnfinishedMatch` says
 * when one is tried again. Where its player has left, the end screen that was seen is enough.
 */
export class ResultCollector implements Disposable {
  readonly #clock: Clock;
  readonly #client: ClientMatchReader;
  readonly #storage: LolLcPostGameDataStorageImpl;
  readonly #finisher: MatchFinisher;
  /** One at a time, so that the results come in the order of the matches. */
  readonly #finishing = new SerialQueue();
  readonly #inHand = new Set<number>();
  /** By match, for the old ones that this client does not have. */
  readonly #restraints = new Map<number, Restraint>();
  #player: string | null = null;
  #asking = new AbortController();

  constructor(
    clock: Clock,
    client: ClientMatchReader,
    storage: LolLcPostGameDataStorageImpl,
    finisher: MatchFinisher,
  ) {
    this.#clock = clock;
    this.#client = client;
    this.#storage = storage;
    this.#finisher = finisher;
  }

  /** Tells of a client between matches, and from when on; null during a match. One that has gone has no player. */
  follow(client: LcuState | null, ready?: Promise<void>): void {
    const player = client && playerOf(client);
    if (player === this.#player) return;
    this.#player = player;
    if (player === '') this.#restraints.clear();
    this.#asking.abort();
    this.#asking = new AbortController();
    if (client) void this.#collect(client, this.#asking.signal, ready);
  }

  /** A match that is being finished goes on. */
  [Symbol.dispose](): void {
    this.follow(null);
  }

  async #collect(client: LcuState, signal: AbortSignal, ready?: Promise<void>): Promise<void> {
    await ready;
    const begin = this.#clock.monotonic();
    const tried = new Set<number>();
    for (let round = 1; !signal.aborted; round++) {
      await this.#storage.forgetOld();
      const waiting = this.#storage
        .getAll()
        .filter((match) => canClientTell(client, match) || this.#client.hasSeenEndScreen(match.matchId))
        .filter((match) => !this.#inHand.has(match.matchId))
        .filter((match) => !match.isJudged || (!tried.has(match.matchId) && this.#isWorthAnUpload(match)));
      if (waiting.length === 0) return;
      if (round === 1) logger.info('start: post game data source fetching', { matches: waiting.length });
      const passed = this.#clock.monotonic() - begin;
      // What is left to do for a match that has had its result may take long, and nobody waits for it.
      const untold = waiting.filter(({ isTold }) => !isTold);
      const told = untold.length > 0 && passed < EAGER_MS ? [] : waiting.filter(({ isTold }) => isTold);
      if (await this.#finishNext([...untold, ...told], tried, client, signal)) continue;
      const isEager = passed < EAGER_MS && untold.some((match) => !this.#isOld(match));
      const pause = isEager ? EAGER_PAUSE_MS : Math.min(Math.max(passed, EAGER_MS) / 4, LONGEST_PAUSE_MS);
      await sleep(this.#clock, pause, signal).catch(() => {});
    }
  }

  /** True once one of them has been tried for the first time, after which it is seen anew who comes next. */
  async #finishNext(
    matches: readonly UnfinishedMatch[],
    tried: Set<number>,
    client: LcuState,
    signal: AbortSignal,
  ): Promise<boolean> {
    for (const match of matches) {
      const { matchId, matchData, isTold, isJudged } = match;
      // One that nothing has been done for, since its end screen can't be read, is not repeated.
      const isRepeated = tried.has(matchId) && isDef(isJudged);
      const areOnlyClipsLeft = isRepeated || (isTold && matchData);
      if (areOnlyClipsLeft && !(await this.#finisher.canSaveClips(matchId, !isRepeated))) continue;
      if (this.#restraints.get(matchId)?.isTooSoon) continue;
      const found = await this.#ask(client, match);
      if (signal.aborted) return false;
      if (!found) {
        if (this.#isOld(match)) this.#restrain(matchId);
        continue;
      }
      tried.add(found[0].matchId);
      await this.#finish(...found);
      if (!isRepeated) return true;
    }
    return false;
  }

  #isOld({ beganAt }: UnfinishedMatch): boolean {
    return this.#clock.now() - beganAt > OLD_AFTER_MS;
  }

  #restrain(matchId: number): void {
    const restraint = this.#restraints.get(matchId) ?? new Restraint(this.#clock, ALL_DAY);
    restraint.failed();
    this.#restraints.set(matchId, restraint);
  }

  /** Whether the backend, which has not taken the match, is asked again on this occasion. */
  #isWorthAnUpload(match: UnfinishedMatch): boolean {
    const { beganAt, triedAt = beganAt } = match;
    return !this.#isOld(match) || this.#clock.now() - triedAt >= triedAt - beganAt;
  }

  async #ask(client: LcuState, match: UnfinishedMatch): Promise<Found | null> {
    const known = match.matchId ? match : await this.#identify(match);
    const records =
      known &&
      (canClientTell(client, match)
        ? await this.#client.getPostGameDataSource(known.matchId)
        : this.#client.recallEndScreen(known.matchId));
    return records && [known, records];
  }

  /** The end screen names a match whose id the client had not told while it ran. */
  async #identify(match: UnfinishedMatch): Promise<UnfinishedMatch | null> {
    const matchId = (await this.#client.getEndOfGameStats())?.gameId;
    if (!matchId) return null;
    const known = { ...match, matchId, lcuState: { ...match.lcuState, matchId } };
    this.#storage.set(known);
    // The client may still show the end of the match before, which has been finished.
    return this.#storage.get(matchId) ? known : null;
  }

  async #finish(match: UnfinishedMatch, records: PostGameClientData): Promise<void> {
    const { matchId, beganAt } = match;
    this.#inHand.add(matchId);
    for (const other of this.#storage.getAll())
      if (other.beganAt < beganAt && !other.isTold && !this.#inHand.has(other.matchId))
        this.#storage.set({ ...other, isTold: true });
    const isDone = await this.#finishing
      .add(async () => this.#finisher.finish(await this.#storage.unpack(match), records))
      .catch((error: unknown) => logger.error('match not finished', { matchId }, getErrorMessage(error)));
    if (isDone !== false) await this.#storage.forget(matchId);
    this.#inHand.delete(matchId);
  }
}
