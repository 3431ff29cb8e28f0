import type { LocalApiAgent } from '@corvantile/common/core/local-api/local-api-agent';
import { HOUR, MINUTE } from '@corvantile/corv-shared/common/consts/time';
import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { Scheduler } from '@corvantile/corv-shared/common/utils/scheduler';
import { dispose, toDisposable } from '@corvantile/framework/disposable';
import type { Clock } from '@corvantile/framework/time/clock';
import { EVERY_MINUTE, TryAgain } from '@corvantile/framework/time/try-again';
import type { GameFiles } from '@corvantile/platform/system/game-files';
import { getLogger, TftLoggingCategory } from '../../logging';
import type { TftGepSourceItem } from '../provider';
import { GrowingLog } from './growing-log';
import { askLauncher } from './launcher-api';
import { LoggedSession } from './logged-session';
import type { SessionSource } from './session-source';

const logger = getLogger(TftLoggingCategory.TftClientStateService);

const LOG = '%LOCALAPPDATA%\\TFT\\Saved\\Logs\\TFT.log';
const READING_PAUSE_MS = 1000;
/** A running game writes more often. */
const LONGEST_SILENCE_MS = MINUTE;
const LONGEST_MATCH_MS = HOUR;

type Tell = (items: TftGepSourceItem[]) => void;

/** The session on a real PC: the game's log tells how far it is, and the launcher who plays. */
export class LogAndLauncher implements SessionSource, Disposable {
  readonly #agent: LocalApiAgent;
  readonly #clock: Clock;
  readonly #gameFiles: GameFiles;
  #lastRunEndedAt = 0;
  #session = new LoggedSession();

  /** The agent ends with it. */
  constructor(agent: LocalApiAgent, clock: Clock, gameFiles: GameFiles) {
    this.#agent = agent;
    this.#clock = clock;
    this.#gameFiles = gameFiles;
  }

  follow(pass: Tell): Disposable {
    logger.info('no provider tells of the session: following log and launcher');
    const log = new GrowingLog(this.#gameFiles.locate(LOG));
    // A match is named once. Who restarts the game in the middle of it comes back without.
    if (this.#clock.now() - this.#lastRunEndedAt > LONGEST_MATCH_MS) this.#session = new LoggedSession();
    const session = this.#session;
    session.restart();
    const tell: Tell = (items) => {
      try {
        pass(items);
      } catch (error) {
        logger.error('a listener to the session has failed:', getErrorMessage(error));
      }
    };
    let told: TftGepSourceItem[] = [];
    let isOfThisRun = false;
    const read = async (): Promise<void> => {
      const { writtenAt: before } = session;
      // It may be missing or locked for a while, or for good.
      await log
        .readOn(
          (line) => session.read(line),
          () => session.restart(),
        )
        .catch(() => {});
      // Where the game has no log of its own yet, the last run's still lies there, and may end in a match.
      const { writtenAt } = session;
      if (before !== null) isOfThisRun ||= writtenAt !== before;
      else if (writtenAt !== null) isOfThisRun = !this.#isOfEarlierRun(writtenAt);
      const items = isOfThisRun ? session.toItems() : [];
      if (isFollowing() && !isDeepEqual(items, told)) tell((told = items));
    };
    const askAgain = new TryAgain(this.#clock, EVERY_MINUTE);
    const ask = async (): Promise<void> => {
      try {
        const player = await askLauncher(this.#agent, this.#clock, this.#gameFiles);
        if (isFollowing()) tell(player);
      } catch (error) {
        // What follows a colon may quote the launcher.
        const [reason] = getErrorMessage(error).split(': ');
        if (!askAgain.hasFailed) logger.warn('the launcher does not tell who plays:', reason);
        askAgain.later(ask);
      }
    };
    // Not at once: a game that has just started may not have begun its log yet.
    const reading = new Scheduler(this.#clock, READING_PAUSE_MS, (next) => read().then(() => next()), logger);
    const isFollowing = () => reading.isStarted();
    reading.start();
    void ask();
    return toDisposable(() => {
      dispose(reading);
      dispose(askAgain);
      this.#lastRunEndedAt = this.#clock.now();
    });
  }

  [Symbol.dispose](): void {
    dispose(this.#agent);
  }

  #isOfEarlierRun(writtenAt: number): boolean {
    return writtenAt < Math.max(this.#lastRunEndedAt, this.#clock.now() - LONGEST_SILENCE_MS);
  }
}
