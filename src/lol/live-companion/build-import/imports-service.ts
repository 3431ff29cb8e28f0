import { isMatchRunning, type RunningGames } from '@corvantile/common/game-controllers/running-match';
import { MINUTE } from '@corvantile/corv-shared/common/consts/time';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { dispose } from '@corvantile/framework/disposable';
import type { Clock } from '@corvantile/framework/time/clock';
import type {
  InGameBuildImportRequest,
  RunesImportData,
} from '@corvantile/game-lol/live-companion/build-import-request';
import type { LcImportStatus } from '@corvantile/game-lol/live-companion/lc-player';
import {
  LcuGameItemsImportStatus as Items,
  LcuRunesImportStatus as Runes,
  LcuSpellsImportStatus as Spells,
} from '@corvantile/game-lol/types/build-import';
import type { System } from '@corvantile/platform/system/system.types';
import type { LolLiveCompanionService } from '../live-companion-service.types';
import type { CurrentBuild } from './current-build';
import { DisplacedPages } from './displaced-pages';
import { ItemSetFile, type Store } from './item-set-file';
import { importRunePages, type RunesApi } from './rune-pages';
import { importLolSpells, type SpellsApi } from './summoner-spells';

type Companion = Pick<LolLiveCompanionService, 'processInGameBuildImport' | 'viewState'>;

/** By then the platform has told of every game that ran before the app. */
const GAMES_KNOWN_MS = MINUTE;
/**
 * Writes a build into the game: rune page, summoner spells and item set, each with an outcome of its own.
 * Imports run one after another, since each counts and deletes the client's rune pages.
 */
export class LolLcImportsServiceImpl implements Disposable {
  readonly #companion: Companion;
  readonly #api: RunesApi & SpellsApi;
  readonly #clock: Clock;
  readonly #itemSet: ItemSetFile;
  readonly #displaced: DisplacedPages;
  readonly #imports = new SerialQueue();
  readonly #firstLook: Disposable;
  readonly #currentBuild: CurrentBuild;
  /** Null outside a champion select, and in one that nobody has told of. In quick play the build comes before it. */
  #selection: symbol | null = null;
  #selectionOfBuild: symbol | null = null;

  constructor(
    companion: Companion,
    api: RunesApi & SpellsApi,
    games: RunningGames,
    system: Pick<System, 'gameFiles'>,
    clock: Clock,
    store: Store,
    currentBuild: CurrentBuild,
  ) {
    this.#companion = companion;
    this.#api = api;
    this.#clock = clock;
    this.#itemSet = new ItemSetFile(games, system.gameFiles, store);
    this.#currentBuild = currentBuild;
    this.#displaced = new DisplacedPages(api, store);
    this.#firstLook = clock.after(GAMES_KNOWN_MS, () => {
      const hasClient = games.getGameRunningInfo(OwGameId.LCU_Launcher) || isMatchRunning(games);
      if (!hasClient) void this.deleteLeftOver();
    });
  }

  /** The live companion's state shows the statuses too: first pending, then final. */
  importBuild(request: InGameBuildImportRequest): Promise<LcImportStatus> {
    const selection = this.#selection;
    return this.#imports.add(async () => {
      const status = await this.#import(request);
      this.#selectionOfBuild = selection;
      return status;
    });
  }

  /** For quick play, where each champion slot has a page. Leaves the live companion's state alone. */
  importRunes(entries: readonly Nullable<RunesImportData>[]): Promise<Runes> {
    return this.#imports.add(() => importRunePages(this.#api, this.#displaced, this.#clock, entries));
  }

  /** Gives the user back the rune pages that a failed import has cost them. */
  restoreRunePages(): Promise<void> {
    return this.#imports.add(() => this.#displaced.putBackOwed());
  }

  beginSelection(): void {
    this.#selection = Symbol('selection');
  }

  /** Somebody has left the selection. What was imported for the match before it, the next one still wants. */
  takeBackSelectedBuild(): Promise<void> {
    const selection = this.#selection;
    this.#selection = null;
    this.#currentBuild.forgetLeftOver();
    return this.#imports.add(() =>
      selection && this.#selectionOfBuild === selection ? this.#delete() : this.#itemSet.deleteLeftOver(),
    );
  }

  /** Forgets it, and removes its item set from the game's folder; also one whose import is still under way. */
  deleteLastBuild(): Promise<void> {
    this.#selection = null;
    this.#currentBuild.forget();
    return this.#imports.add(() => this.#delete());
  }

  /** The same for what has outlasted a kill of the app. */
  deleteLeftOver(): Promise<void> {
    this.#currentBuild.forgetLeftOver();
    return this.#imports.add(() => this.#itemSet.deleteLeftOver());
  }

  /** The last request of this match, whatever came of it. */
  getCurrentImportedBuild(): InGameBuildImportRequest | null {
    return this.#currentBuild.get();
  }

  [Symbol.dispose](): void {
    dispose(this.#firstLook);
  }

  #delete(): Promise<void> {
    this.#currentBuild.forget();
    return this.#itemSet.delete();
  }

  async #import(request: InGameBuildImportRequest): Promise<LcImportStatus> {
    const { buildId, runes, spells, gameItems } = request;
    const { championId } = this.#companion.viewState().player;
    this.#companion.processInGameBuildImport({
      buildId,
      runesStatus: runes ? Runes.PENDING : Runes.SKIPPED,
      spellsStatus: spells ? Spells.PENDING : Spells.SKIPPED,
      gameItemsStatus: gameItems ? Items.PENDING : Items.SKIPPED,
    });
    const [runesStatus, spellsStatus, gameItemsStatus] = await Promise.all([
      runes ? importRunePages(this.#api, this.#displaced, this.#clock, [runes]) : Runes.SKIPPED,
      spells ? importLolSpells(this.#api, spells) : Spells.SKIPPED,
      gameItems ? this.#itemSet.write(gameItems) : Items.SKIPPED,
    ]);
    const status = { buildId, runesStatus, spellsStatus, gameItemsStatus };
    // First, because the overlay reads it when it hears of the state.
    this.#currentBuild.set(request, status, championId);
    const { player } = this.#companion.viewState();
    // Another champion or another match has cleared it meanwhile, and nothing was imported for that.
    if (player.importedBuild || this.#currentBuild.statusFor(player.championId))
      this.#companion.processInGameBuildImport(status);
    return status;
  }
}
