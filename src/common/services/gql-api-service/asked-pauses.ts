import { crc32 } from 'node:zlib';
import { MINUTE, SECOND } from '@corvantile/corv-shared/common/consts/time';
import type { Clock } from '@corvantile/framework/time/clock';
import { IN_MATCH, pauseAfter } from '@corvantile/framework/time/try-again';
import { limitsOf, sleep } from '@corvantile/framework/time/waits';
import type { HttpAnswer } from '../../utils/http';
import type { GqlQuestion } from './gql-api-service.types';
import { operationNameOf, questionOf } from './gql-messages';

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

class Pause {
  end = -Infinity;
  /** In a row. */
  failures = 0;
  failedAt = -Infinity;
  /** The questions that have failed, by a checksum: some hold a whole match. */
  readonly failed = new Set<number>();
  /** Whoever has waited longest goes first: it may be one question alone that always fails. */
  readonly waiting = new Set<symbol>();

  get isOwn(): boolean {
    return this.failures >= FAILURES_BEFORE_PAUSE;
  }

  /** One that the server has asked for goes on. */
  endOwn(now: number): void {
    if (this.isOwn) this.end = now;
    this.failures = 0;
    this.failed.clear();
  }
}

/**
 * For how long an overloaded server is spared an operation: as long as it asks (`Retry-After`), and longer and longer
 * while the operation fails. That holds up no question that is new. The other operations go on: only one of them may
 * have a limit of its own.
 */
export class AskedPauses {
  readonly #clock: Pick<Clock, 'after' | 'monotonic'>;
  readonly #pauses = new Map<string, Pause>();

  constructor(clock: Pick<Clock, 'after' | 'monotonic'>) {
    this.#clock = clock;
  }

  /** Learns from what becomes of a request that is being sent, and hands its answer on. */
  async heed(question: GqlQuestion, request: Promise<HttpAnswer>): Promise<HttpAnswer> {
    const pause = this.#pauseOf(question);
    const sentAt = this.#clock.monotonic();
    const latest = sentAt + ANSWER_LIMIT_MS;
    // What failed in an earlier match tells nothing of this one.
    if (sentAt - pause.failedAt > LONGEST_PAUSE_MS) pause.endOwn(sentAt);
    // After a pause one request goes first, and the others wait for its answer.
    if (pause.isOwn && sentAt >= pause.end) pause.end = latest;
    const fail = () => this.#noteFailure(pause, sentAt, checksumOf(question));
    using _limit = limitsOf(this.#clock).after(ANSWER_LIMIT_MS, fail);
    const answer = await request.catch((error: unknown) => {
      fail();
      throw error;
    });
    const { status, headers } = answer;
    const asked = Number(headers.get('retry-after')) * SECOND;
    const now = this.#clock.monotonic();
    if (ASKING_STATUSES.includes(status) && asked > 0) {
      pause.endOwn(now);
      pause.end = now + Math.min(asked, LONGEST_PAUSE_MS);
    } else if (status >= 500 || status === 429) fail();
    else if (now < latest) pause.endOwn(now);
    return answer;
  }

  /** Waits until the question may be sent. Rejects when the signal is aborted, also without a pause. */
  async outwait(question: GqlQuestion, signal?: AbortSignal): Promise<void> {
    signal?.throwIfAborted();
    const pause = this.#pauseOf(question);
    const isNew = () => pause.isOwn && !pause.failed.has(checksumOf(question));
    const left = () => (isNew() ? 0 : pause.end - this.#clock.monotonic());
    const self = Symbol('waiting');
    pause.waiting.add(self);
    try {
      while (left() > 0) {
        const turn = [...pause.waiting].indexOf(self);
        await sleep(this.#clock, Math.min(left(), LOOK_PERIOD_MS) + turn * STAGGER_MS, signal);
      }
    } finally {
      pause.waiting.delete(self);
    }
  }

  #noteFailure(pause: Pause, sentAt: number, question: number): void {
    pause.failed.add(question);
    if (sentAt < pause.failedAt + TOGETHER_MS) return;
    pause.failedAt = this.#clock.monotonic();
    pause.failures++;
    const length = pauseAfter(pause.failures - FAILURES_BEFORE_PAUSE + 1, IN_MATCH);
    if (pause.isOwn) pause.end = Math.max(pause.end, pause.failedAt + length);
  }

  #pauseOf({ query }: GqlQuestion): Pause {
    const operationName = operationNameOf(query) ?? '';
    const pause = this.#pauses.get(operationName) ?? new Pause();
    this.#pauses.set(operationName, pause);
    return pause;
  }
}

const checksumOf = ({ query, variables }: GqlQuestion) => crc32(questionOf(query, variables));
