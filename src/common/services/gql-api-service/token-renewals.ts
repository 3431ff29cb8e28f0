import type { Clock } from '@corvantile/framework/time/clock';
import { AFTER_REFUSAL, Restraint } from '@corvantile/framework/time/try-again';

/**
 * Tells when a refused token is not worth renewing. A server that refuses the new one as well is ill itself, or keeps
 * one operation from this user and answers all others.
 */
export class TokenRenewals {
  readonly #clock: Pick<Clock, 'monotonic'>;
  readonly #ofServer: Restraint;
  readonly #ofOperations = new Map<string, Restraint>();

  constructor(clock: Pick<Clock, 'monotonic'>) {
    this.#clock = clock;
    this.#ofServer = new Restraint(clock, AFTER_REFUSAL);
  }

  isTooSoon(operationName: string): boolean {
    return this.#ofServer.isTooSoon || Boolean(this.#ofOperations.get(operationName)?.isTooSoon);
  }

  failed(operationName: string): void {
    const ofOperation = this.#ofOperations.get(operationName) ?? new Restraint(this.#clock, AFTER_REFUSAL);
    this.#ofOperations.set(operationName, ofOperation);
    ofOperation.failed();
    this.#ofServer.failed();
  }

  succeeded(operationName: string): void {
    this.#ofOperations.delete(operationName);
    this.#ofServer.succeeded();
  }
}
