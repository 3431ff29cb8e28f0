import { MINUTE, SECOND } from '@corvantile/corv-shared/common/consts/time';
import type { Clock } from '@corvantile/framework/time/clock';
import { sleep } from '@corvantile/framework/time/waits';
import type { HttpAnswer } from '../../utils/http';

/** An hour, as some ask for, would cost the player the match. */
const LONGEST_PAUSE_MS = 2 * MINUTE;

const ASKING_STATUSES = [429, 503];

/** Between two of those who have waited. All at once, they would be the next burst. */
const STAGGER_MS = 50;

/**
 * For how long an overloaded server wants to be spared an operation (`Retry-After`). The others go on: only one of
 * them may have a limit of its own.
 */
export class AskedPauses {
  readonly #clock: Pick<Clock, 'after' | 'monotonic'>;
  readonly #ends = new Map<string, number>();
  readonly #waiting = new Map<string, number>();

  constructor(clock: Pick<Clock, 'after' | 'monotonic'>) {
    this.#clock = clock;
  }

  heed(operationName: string, { status, headers }: HttpAnswer): void {
    const pause = Number(headers.get('retry-after')) * SECOND;
    if (ASKING_STATUSES.includes(status) && pause > 0)
      this.#ends.set(operationName, this.#clock.monotonic() + Math.min(pause, LONGEST_PAUSE_MS));
  }

  /** Waits until the operation may be sent. Rejects when the signal is aborted, also without a pause. */
  async outwait(operationName: string, signal?: AbortSignal): Promise<void> {
    signal?.throwIfAborted();
    const turn = this.#waiting.get(operationName) ?? 0;
    this.#waiting.set(operationName, turn + 1);
    try {
      for (let left = this.#left(operationName); left > 0; left = this.#left(operationName))
        await sleep(this.#clock, left + turn * STAGGER_MS, signal);
    } finally {
      this.#waiting.set(operationName, this.#waiting.get(operationName)! - 1);
    }
  }

  #left(operationName: string): number {
    return (this.#ends.get(operationName) ?? -Infinity) - this.#clock.monotonic();
  }
}
