import type { InGameBuildImportRequest } from '@corvantile/game-lol/live-companion/build-import-request';
import type { Store } from './item-set-file';

/** In the local store. */
const IMPORTED_BUILD = 'lol-imported-build';

/** The last build that was imported for a match. Like the match, it outlasts the app's end. */
export class CurrentBuild {
  readonly #store: Store;
  #build: InGameBuildImportRequest | null;
  #isOfThisRun = false;

  constructor(store: Store) {
    this.#store = store;
    this.#build = store.get<InGameBuildImportRequest | null>(IMPORTED_BUILD, null);
  }

  get(): InGameBuildImportRequest | null {
    return this.#build;
  }

  set(build: InGameBuildImportRequest): void {
    this.#isOfThisRun = true;
    this.#keep(build);
  }

  forget(): void {
    this.#isOfThisRun = false;
    if (this.#build) this.#keep(null);
  }

  /** The same for what an earlier run has left. */
  forgetLeftOver(): void {
    if (!this.#isOfThisRun) this.forget();
  }

  #keep(build: InGameBuildImportRequest | null): void {
    this.#build = build;
    this.#store.setSync(IMPORTED_BUILD, build);
  }
}
