import type { InGameBuildImportRequest } from '@corvantile/game-lol/live-companion/build-import-request';
import type { LcImportStatus } from '@corvantile/game-lol/live-companion/lc-player';
import type { Store } from './item-set-file';

// In the local store.
const IMPORTED_BUILD = 'lol-imported-build';
const IMPORT_OUTCOME = 'lol-imported-build-outcome';

interface Outcome {
  status: LcImportStatus;
  championId: number | null;
  /** The summoner id of its account; absent until the client tells. */
  ownerId?: number;
}

/** The last build that was imported for a match. Like the match, it outlasts the app's end. */
export class CurrentBuild {
  readonly #store: Store;
  #build: InGameBuildImportRequest | null;
  #outcome: Outcome | null;
  #isOfThisRun = false;

  constructor(store: Store) {
    this.#store = store;
    this.#build = store.get<InGameBuildImportRequest | null>(IMPORTED_BUILD, null);
    this.#outcome = store.get<Outcome | null>(IMPORT_OUTCOME, null);
  }

  get(): InGameBuildImportRequest | null {
    return this.#build;
  }

  /** How its import went, if it is for this champion. */
  statusFor(championId: number | null): LcImportStatus | null {
    const { status, championId: builtFor } = this.#outcome ?? {};
    return status && builtFor && builtFor === championId ? { ...status } : null;
  }

  /** Whether it is this account's. One whose account nobody has told goes to the first that asks. */
  claimFor(summonerId: number): boolean {
    const outcome = this.#outcome;
    if (!outcome || !summonerId) return true;
    if (!outcome.ownerId) this.#keep(this.#build, { ...outcome, ownerId: summonerId });
    return !outcome.ownerId || outcome.ownerId === summonerId;
  }

  /** Call it before an import, after which the client may no longer have the last build. */
  beginImport(): void {
    this.#keep(this.#build, null);
  }

  set(build: InGameBuildImportRequest, status: LcImportStatus, championId: number | null): void {
    this.#isOfThisRun = true;
    this.#keep(build, { status, championId });
  }

  forget(): void {
    this.#isOfThisRun = false;
    if (this.#build) this.#keep(null, null);
  }

  /** Forgets only what an earlier run has left. */
  forgetLeftOver(): void {
    if (!this.#isOfThisRun) this.forget();
  }

  #keep(build: InGameBuildImportRequest | null, outcome: Outcome | null): void {
    this.#build = build;
    this.#outcome = outcome;
    this.#store.setSync(IMPORTED_BUILD, build);
    this.#store.setSync(IMPORT_OUTCOME, outcome);
  }
}
