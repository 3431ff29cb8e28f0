import type { Clock } from '@corvantile/framework/time/clock';
import { AUTH_FLOW_REPORTED_LIFE, AUTH_FLOW_TTL } from './auth-settings';

export interface AuthFlow {
  verifier: string;
  /** Where the answer is awaited; 0 for the app's URL scheme. */
  port: number;
  /** Reported, never tested. */
  expirationDate: number;
  /** The moment at which the flow is forgotten. */
  maxAge: number;
}

/** The sign-ins that were started and not yet finished, by state. In memory only. */
export class AuthFlows {
  readonly #clock: Pick<Clock, 'now'>;
  readonly #flows = new Map<string, AuthFlow>();

  constructor(clock: Pick<Clock, 'now'>) {
    this.#clock = clock;
  }

  get size(): number {
    return this.#living().size;
  }

  add(state: string, { verifier, port }: Pick<AuthFlow, 'verifier' | 'port'>): void {
    const now = this.#clock.now();
    this.#living().set(state, {
      verifier,
      port,
      expirationDate: now + AUTH_FLOW_REPORTED_LIFE,
      maxAge: now + AUTH_FLOW_TTL,
    });
  }

  find(state: string): AuthFlow | undefined {
    return this.#living().get(state);
  }

  delete(state: string): void {
    this.#flows.delete(state);
  }

  clear(): void {
    this.#flows.clear();
  }

  #living(): Map<string, AuthFlow> {
    for (const [state, { maxAge }] of this.#flows) if (maxAge <= this.#clock.now()) this.#flows.delete(state);
    return this.#flows;
  }
}
