import { isMatchRunning, type RunningGames } from '@corvantile/common/game-controllers/running-match';
import { MINUTE } from '@corvantile/corv-shared/common/consts/time';
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { dispose } from '@corvantile/framework/disposable';
import type { Clock } from '@corvantile/framework/time/clock';
import type { LcuCurrentSummoner } from '@corvantile/game-lol/client/payloads';
import type {
  InGameBuildImportRequest,
  RunesImportData,
} from '@corvantile/game-lol/live-companion/build-import-request';
import type { LcImportStatus } from '@corvantile/game-lol/live-companion/lc-player';
import { PERKS_PER_PAGE } from '@corvantile/game-lol/rules/builds/runes';
import {
  LcuGameItemsImportStatus as Items,
  LcuRunesImportStatus as Runes,
  LcuSpellsImportStatus as Spells,
} from '@corvantile/game-lol/types/build-import';
import type { System } from '@corvantile/platform/system/system.types';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { LolLiveCompanionService } from '../live-companion-service.types';
import type { CurrentBuild } from './current-build';
import { DisplacedPages, type DisplacedPagesApi } from './displaced-pages';
import { ItemSetFile, type Store } from './item-set-file';
import { type QuickPlayApi, QuickPlayRunes } from './quick-play-runes';
import { RunePages, type RunesImport } from './rune-pages';
import { importLolSpells, type SpellsApi } from './summoner-spells';

const logger = getLogger(LolLoggingCategory.LolLcImportsService);

type Companion = Pick<LolLiveCompanionService, 'processInGameBuildImport' | 'viewState' | 'applyChange'>;
type Api = DisplacedPagesApi & QuickPlayApi & SpellsApi;
type RuneEntries = readonly Nullable<RunesImportData>[];

/** By then the platform has told of every game that ran before the app. */
const GAMES_KNOWN_MS = MINUTE;

/**
 * Writes a build into the game: rune page, summoner spells and item set, each with an outcome of its own.
 * Imports run one after another, since each writes over what the last one has left.
 */
export class LolLcImportsServiceImpl implements Disposable {
  readonly #companion: Companion;
  readonly #api: Api;
  readonly #itemSet: ItemSetFile;
  readonly #runePages: RunePages;
  readonly #quickPlay: QuickPlayRunes;
  readonly #displaced: DisplacedPages;
  readonly #imports = new SerialQueue();
  readonly #firstLook: Disposable;
  readonly #currentBuild: CurrentBuild;
  /** Null outside a champion select, and in one that nobody has told of. In quick play the build comes before it. */
  #selection: symbol | null = null;
  #selectionOfBuild: symbol | null = null;
  #championId: number | null = null;

  constructor(
    companion: Companion,
    api: Api,
    games: RunningGames,
    system: Pick<System, 'gameFiles'>,
    clock: Clock,
    store: Store,
    currentBuild: CurrentBuild,
  ) {
    this.#companion = companion;
    this.#api = api;
    this.#itemSet = new ItemSetFile(games, system.gameFiles, store);
    this.#currentBuild = currentBuild;
    this.#runePages = new RunePages(api, clock);
    this.#quickPlay = new QuickPlayRunes(api, clock, store);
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
  importRunes(entries: RuneEntries): Promise<Runes> {
    const { championId } = this.#companion.viewState().player;
    return this.#imports.add(() => this.#importRunes(entries, championId));
  }

  /** Gives the user what an import that was cut off has left undone among his own rune pages. */
  restoreRunePages(): Promise<void> {
    return this.#imports.add(async () => {
      await this.#displaced.putBack();
      await this.#quickPlay.chooseAgain();
    });
  }

  /** Before a match, the client may write its own runes over the imported ones. */
  keepRunes(): Promise<void> {
    return this.#imports.add(() => this.#keepRunes());
  }

  /** After a trade back, the client may still hold its runes for the other champion. */
  async followChampion(championId: number | null): Promise<void> {
    if (championId === this.#championId) return;
    this.#championId = championId;
    // By its turn he may have traded again.
    if (championId) await this.#imports.add(() => this.#keepRunes(this.#championId));
  }

  /** What was imported for another account goes. */
  follow({ summonerId }: LcuCurrentSummoner): Promise<void> {
    return this.#imports.add(async () => {
      if (this.#currentBuild.claimFor(summonerId)) return;
      this.#currentBuild.forget();
      this.#companion.applyChange((state) => {
        state.player.importedBuild = null;
        return state;
      });
      await this.#delete();
    });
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

  /** Does the same for a build that has outlasted a kill of the app. */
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
    this.#runePages.release();
    return this.#itemSet.delete();
  }

  async #keepRunes(newChampionId?: number | null): Promise<void> {
    if (await this.#runePages.keep(newChampionId)) return;
    const { importedBuild } = this.#companion.viewState().player;
    if (importedBuild?.runesStatus === Runes.SUCCESS)
      this.#companion.processInGameBuildImport({ ...importedBuild, runesStatus: Runes.SKIPPED });
  }

  async #import(request: InGameBuildImportRequest): Promise<LcImportStatus> {
    const { buildId, runes, spells, gameItems } = request;
    const championId = gameItems?.championRiotId || this.#companion.viewState().player.championId;
    this.#currentBuild.beginImport();
    this.#companion.processInGameBuildImport({
      buildId,
      runesStatus: runes ? Runes.PENDING : Runes.SKIPPED,
      spellsStatus: spells ? Spells.PENDING : Spells.SKIPPED,
      gameItemsStatus: gameItems ? Items.PENDING : Items.SKIPPED,
    });
    // The app may still take the last account for the one that is signed in.
    const owner = this.#api.getCurrentSummoner();
    const [runesStatus, spellsStatus, gameItemsStatus] = await Promise.all([
      runes ? this.#importRunes([runes], championId) : Runes.SKIPPED,
      spells ? importLolSpells(this.#api, spells) : Spells.SKIPPED,
      gameItems ? this.#itemSet.write(gameItems) : Items.SKIPPED,
    ]);
    const status = { buildId, runesStatus, spellsStatus, gameItemsStatus };
    // First, because the overlay reads it when it hears of the state.
    this.#currentBuild.set(request, status, championId);
    void owner.then((summoner) => summoner && this.#currentBuild.claimFor(summoner.summonerId));
    const { player } = this.#companion.viewState();
    // Another champion or another match has cleared it meanwhile, and nothing was imported for that.
    if (player.importedBuild || this.#currentBuild.statusFor(player.championId))
      this.#companion.processInGameBuildImport(status);
    return status;
  }

  /** Where several pages fail, the last failure is reported. */
  async #importRunes(entries: RuneEntries, championId: number | null): Promise<Runes> {
    const prefix: unknown = entries[0]?.namePrefix;
    // Every name would have the empty one, and a page's empty list would be read as it.
    if (typeof prefix !== 'string' || !prefix) return Runes.RIOT_API_ERROR;
    let result: Runes = Runes.SUCCESS;
    try {
      await this.#displaced.putBack(prefix);
      for (const runes of entries) {
        const status = runes ? await this.#importPage({ runes, prefix, championId }) : Runes.SKIPPED;
        if (status !== Runes.SUCCESS) result = status;
      }
      return result;
    } catch (error) {
      logger.error('Unable to import runes, error:', error, entries[0]);
      return Runes.INTERNAL_ERROR;
    }
  }

  #importPage(job: RunesImport): Promise<Runes> | Runes {
    const { selectedPerkIds, quickPlayChampionId } = job.runes;
    if (selectedPerkIds.length !== PERKS_PER_PAGE) return Runes.INVALID_PERKS_COUNT;
    return isDef(quickPlayChampionId)
      ? this.#quickPlay.import(job, quickPlayChampionId)
      : this.#runePages.import(job);
  }
}
