import type { LcImportStatus } from '@corvantile/game-lol/live-companion/lc-player';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';

/** Changes the record in place and returns it, or returns nothing when there was nothing to change. */
export type LcStateChange = (state: LcState) => LcState | null | undefined;

/** The owner of the live companion's state, as other services see it. */
export interface LolLiveCompanionService {
  /** A deep copy. */
  getState(): LcState;
  /**
   * The record itself, at no cost. It changes under the reader's hands: read it at once, change nothing in it, and
   * copy what you keep or hand to a page.
   */
  viewState(): Readonly<LcState>;
  /** Runs the change on the record of this moment, and publishes when it returns that record. */
  applyChange(change: LcStateChange): void;
  /** Stores the status as `player.importedBuild`, and publishes. */
  processInGameBuildImport(status: LcImportStatus): void;
}
