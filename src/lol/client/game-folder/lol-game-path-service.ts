import type { RunningGames } from '@corvantile/common/game-controllers/running-match';
import type { AppSettingsService } from '@corvantile/common/services/app-settings-service/app-settings-service.types';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { SubscriptionScope } from '@corvantile/framework/subscription-scope';
import type { Timers } from '@corvantile/framework/time/waits';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import type { System } from '@corvantile/platform/system/system.types';
import { getLogger, LolLoggingCategory } from '../../logging';
import { getLCUPathFromLauncherPath, isValidLCUPath } from '../credentials/game-folders';
import type { LolGameSettingsServiceImpl } from '../game-settings/lol-game-settings-service';
import { detectGameFolder } from './detect-game-folder';
import { launchClient } from './launch-client';

const logger = getLogger(LolLoggingCategory.LolLauncherController);

const FOLDER = LolSettingsKey.LOL_GAME_FOLDER_PATH;

type Settings = Pick<AppSettingsService, 'get' | 'assume'>;
type GameSettings = Pick<LolGameSettingsServiceImpl, 'reset'>;

/** Keeps the setting that names the game's folder pointing at one with the client in it, and starts that client. */
export class LolGamePathServiceImpl implements Disposable {
  readonly #settings: Settings;
  readonly #games: RunningGames;
  readonly #gameSettings: GameSettings;
  readonly #system: System;
  readonly #clock: Timers;
  readonly #subscriptions: SubscriptionScope;

  constructor(
    bus: BaseEventBus,
    settings: Settings,
    games: RunningGames,
    gameSettings: GameSettings,
    system: System,
    clock: Timers,
  ) {
    this.#settings = settings;
    this.#games = games;
    this.#gameSettings = gameSettings;
    this.#system = system;
    this.#clock = clock;
    this.#subscriptions = new SubscriptionScope(bus);
  }

  async start(): Promise<void> {
    this.#subscriptions.listen(CommonEventBusKeys.RESET_APP_SETTINGS, () => this.ensurePath());
    this.#subscriptions.listen(CommonEventBusKeys.APP_SETTINGS_SET, ({ key, data }) => {
      if (key === FOLDER && data) this.#gameSettings.reset();
    });
    this.#subscriptions.listen(DesktopEventBusKeys.GAME_LAUNCHED, (event) => this.#onLauncherStart(event));
    await this.ensurePath();
  }

  /** A folder that has gone stays stored while no other is found: its drive may come back. */
  async ensurePath(): Promise<string | null> {
    const userLeaguePath = this.#settings.get(FOLDER);
    const isLcuPathValid = await this.hasValidPath();
    logger.debug('user league path from app settings store', { userLeaguePath, isLcuPathValid });
    if (isLcuPathValid) return userLeaguePath;
    const autoDetectedPath = await detectGameFolder(this.#system, this.#games);
    logger.debug('auto-detected league path', { autoDetectedPath });
    if (autoDetectedPath) this.#settings.assume(FOLDER, autoDetectedPath);
    return autoDetectedPath;
  }

  hasValidPath(): Promise<boolean> {
    return isValidLCUPath(this.#system.gameFiles, this.#settings.get(FOLDER));
  }

  async onLaunchClient(): Promise<boolean | null> {
    const folder = await this.ensurePath();
    if (!folder) {
      logger.warn('lol launch client: path to lol client is empty');
      return false;
    }
    const isRunning = () => Boolean(this.#games.getGameRunningInfo(OwGameId.LCU_Launcher));
    return launchClient(folder, isRunning, this.#system, this.#clock);
  }

  [Symbol.dispose](): void {
    this.#subscriptions.clear();
  }

  /** The player may have moved the game since. */
  async #onLauncherStart({ classId, path }: GameLaunchedEvent): Promise<void> {
    if (classId !== OwGameId.LCU_Launcher || (await this.hasValidPath())) return;
    const gamePath = await getLCUPathFromLauncherPath(this.#system.gameFiles, path);
    if (gamePath) this.#settings.assume(FOLDER, gamePath);
    else logger.warn('Game folder path is not defined', { gamePath: path });
  }
}
