import { MINUTE, SECOND } from '@corvantile/corv-shared/common/consts/time';
import type { Clock } from '@corvantile/framework/time/clock';
import type { HttpAnswer } from '../../utils/http';

/** An hour, as some ask for, would cost the player the match. */
const LONGEST_PAUSE_MS = 2 * MINUTE;

const ASKING_STATUSES = [429, 503];

/**
 * For how long an overloaded server wants to be spared an operation (`Retry-After`). The others go on: only one of
 * them may have a limit of its own.
 */
export class AskedPauses {
  readonly #clock: Pick<Clock, 'monotonic'>;
  readonly #ends = new Map<string, number>();

  constructor(clock: Pick<Clock, 'monotonic'>) {
    this.#clock = clock;
  }

  isPaused(operationName: string): boolean {
    return this.#clock.monotonic() < (this.#ends.get(operationName) ?? -Infinity);
  }

  heed(operationName: string, { status, headers }: HttpAnswer): void {
    const pause = Number(headers.get('retry-after')) * SECOND;
    if (ASKING_STATUSES.includes(status) && pause > 0)
      this.#ends.set(operationName, this.#clock.monotonic() + Math.min(pause, LONGEST_PAUSE_MS));
  }
}
