import type { LcuState } from '@corvantile/game-lol/client/lcu-state';

/** Reports each match's start once: as soon as its id is known, else at its end. */
export class MatchStartReport {
  readonly #send: (state: LcuState) => void;
  #isSent = false;
  /** Outlasts the match's end, since a player can return to a match that ended in an error. */
  #lastMatchId: number | null = null;
  #withoutId: LcuState | null = null;

  constructor(send: (state: LcuState) => void) {
    this.#send = send;
  }

  onMatchState(state: LcuState): void {
    const { matchId } = state;
    this.#withoutId = null;
    if (this.#isSent || (matchId !== null && matchId === this.#lastMatchId)) this.#lastMatchId ??= matchId;
    else if (matchId === null) this.#withoutId = state;
    else this.#report(state);
  }

  onMatchEnd(): void {
    if (this.#withoutId) this.#report(this.#withoutId);
    this.#withoutId = null;
    this.#isSent = false;
  }

  #report(state: LcuState): void {
    this.#isSent = true;
    this.#lastMatchId = state.matchId;
    this.#send(state);
  }
}
