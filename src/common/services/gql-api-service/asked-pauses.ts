import { MINUTE, SECOND } from '@corvantile/corv-shared/common/consts/time';
import type { Clock } from '@corvantile/framework/time/clock';
import { IN_MATCH, pauseAfter } from '@corvantile/framework/time/try-again';
import { limitsOf, sleep } from '@corvantile/framework/time/waits';
import type { HttpAnswer } from '../../utils/http';

/** An hour, as some ask for, would cost the player the match. */
const LONGEST_PAUSE_MS = 2 * MINUTE;

const ASKING_STATUSES = [429, 503];

/** Most faults pass so quickly that a pause would only cost time. */
const FAILURES_BEFORE_PAUSE = 3;

/** What is sent until then fails together: a whole team is asked for within half a second. */
const TOGETHER_MS = SECOND;

/** What takes longer has failed. To wait for it any longer would add to the load that makes it late. */
const ANSWER_LIMIT_MS = 15 * SECOND;

/** How often somebody who waits looks whether he still must. */
const LOOK_PERIOD_MS = SECOND;

/** Between two of those who have waited. All at once, they would be the next burst. */
const STAGGER_MS = 50;

interface Pause {
  end: number;
  /** In a row. */
  failures: number;
  failedAt: number;
}

const isFailing = ({ failures }: Pause) => failures >= FAILURES_BEFORE_PAUSE;

/**
 * For how long an overloaded server is spared an operation: as long as it asks (`Retry-After`), and longer and longer
 * while the operation fails. The others go on: only one of them may have a limit of its own.
 */
export class AskedPauses {
  readonly #clock: Pick<Clock, 'after' | 'monotonic'>;
  readonly #pauses = new Map<string, Pause>();
  readonly #waiting = new Map<string, number>();

  constructor(clock: Pick<Clock, 'after' | 'monotonic'>) {
    this.#clock = clock;
  }

  /** Learns from what becomes of a request that is being sent, and hands its answer on. */
  async heed(operationName: string, request: Promise<HttpAnswer>): Promise<HttpAnswer> {
    const pause = this.#pauseOf(operationName);
    const sentAt = this.#clock.monotonic();
    const latest = sentAt + ANSWER_LIMIT_MS;
    // What failed in an earlier match tells nothing of this one.
    if (sentAt - pause.failedAt > LONGEST_PAUSE_MS) pause.failures = 0;
    // After a pause one request goes first, and the others wait for its answer.
    if (isFailing(pause)) pause.end = latest;
    const fail = () => this.#noteFailure(pause, sentAt);
    using _limit = limitsOf(this.#clock).after(ANSWER_LIMIT_MS, fail);
    const answer = await request.catch((error: unknown) => {
      fail();
      throw error;
    });
    const { status, headers } = answer;
    const asked = Number(headers.get('retry-after')) * SECOND;
    const now = this.#clock.monotonic();
    if (ASKING_STATUSES.includes(status) && asked > 0)
      Object.assign(pause, { end: now + Math.min(asked, LONGEST_PAUSE_MS), failures: 0 });
    else if (status >= 500 || status === 429) fail();
    else if (now < latest) Object.assign(pause, { end: isFailing(pause) ? now : pause.end, failures: 0 });
    return answer;
  }

  /** Waits until the operation may be sent. Rejects when the signal is aborted, also without a pause. */
  async outwait(operationName: string, signal?: AbortSignal): Promise<void> {
    signal?.throwIfAborted();
    const pause = this.#pauseOf(operationName);
    const turn = this.#waiting.get(operationName) ?? 0;
    this.#waiting.set(operationName, turn + 1);
    try {
      const left = () => pause.end - this.#clock.monotonic();
      while (left() > 0)
        await sleep(this.#clock, Math.min(left(), LOOK_PERIOD_MS) + turn * STAGGER_MS, signal);
    } finally {
      this.#waiting.set(operationName, this.#waiting.get(operationName)! - 1);
    }
  }

  #noteFailure(pause: Pause, sentAt: number): void {
    if (sentAt < pause.failedAt + TOGETHER_MS) return;
    pause.failedAt = this.#clock.monotonic();
    pause.failures++;
    const length = pauseAfter(pause.failures - FAILURES_BEFORE_PAUSE + 1, IN_MATCH);
    if (isFailing(pause)) pause.end = Math.max(pause.end, pause.failedAt + length);
  }

  #pauseOf(operationName: string): Pause {
    const pause = this.#pauses.get(operationName) ?? { end: -Infinity, failures: 0, failedAt: -Infinity };
    this.#pauses.set(operationName, pause);
    return pause;
  }
}
