import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { convertToRiotRegion } from '@corvantile/game-lol/client/riot-region';
import type { ScriptedGames } from '../../scripted-games/scripted-games';
import { GAME_VERSION } from '../data-set/patches';
import { OWN_PLAYER } from '../data-set/players';
import type { GameLog } from '../real-pc/game-log';

export type GameLine = Pick<ScriptedGames, 'launchGame' | 'exitGame' | 'sendInfo' | 'sendEvent'>;

/** The provider's values by "feature/key". All but texts travel as JSON. */
export type Reports = Record<`${string}/${string}`, unknown>;

const gameId = OwGameId.TFT_UNREAL;
const WINDOW = { bounds: { x: 0, y: 0, width: 1920, height: 1080 } };
const FEATURES = [
  ...['game_flow', 'game_info', 'lobby_info', 'summoner_info', 'match_info'],
  ...['store', 'board', 'bench', 'me', 'roster', 'augments'],
];

/** TFT's own program, which holds the menus as well as the matches, and what the events provider says of it. */
export class GameProgram {
  readonly #line: GameLine;
  readonly #log: GameLog;
  /** Nothing while the program does not run. */
  #told: Map<string, unknown> | undefined;
  #version: string = GAME_VERSION;
  /**
   * On a real PC no provider tells of the match, and the app has only what the program logs. Counts from the program's
   * next start.
   */
  isOnRealPc = false;

  constructor(line: GameLine, log: GameLog) {
    this.#line = line;
    this.#log = log;
  }

  get isRunning(): boolean {
    return this.#told !== undefined;
  }

  async start(): Promise<void> {
    if (this.isRunning) return;
    this.#told = new Map();
    if (this.isOnRealPc) this.#log.begin();
    await this.#line.launchGame({
      classId: gameId,
      name: 'Teamfight Tactics',
      features: this.isOnRealPc ? [] : FEATURES,
      window: WINDOW,
    });
    await this.report({
      'game_info/game_version': this.#version,
      'summoner_info/player_info': { game_name: OWN_PLAYER.gameName, tag_line: OWN_PLAYER.tagLine },
      'summoner_info/platform_id': convertToRiotRegion(OWN_PLAYER.region),
      'game_flow/phase': 'None',
    });
  }

  async quit(): Promise<void> {
    if (!this.isRunning) return;
    this.#told = undefined;
    if (this.isOnRealPc) this.#log.end();
    await this.#line.exitGame(gameId);
  }

  /** The game is patched. A running one reports its new version at once. */
  async setVersion(version: string): Promise<void> {
    this.#version = version;
    await this.report({ 'game_info/game_version': version });
  }

  /** Sends, in order, the values that have changed. Without the app nobody hears them, and the game goes on. */
  async report(reports: Reports): Promise<void> {
    for (const [name, plain] of Object.entries(reports)) {
      const value = typeof plain === 'string' || plain === null ? plain : JSON.stringify(plain);
      if (!this.#told || (this.#told.get(name) ?? null) === value) continue;
      this.#told.set(name, value);
      if (this.isOnRealPc) {
        this.#log.tell(name, plain);
        continue;
      }
      const [feature, key] = name.split('/') as [string, string];
      // The provider files augments among the player's own figures.
      const category = feature === 'augments' ? 'me' : feature;
      await this.#line.sendInfo({ gameId, feature, category, key, value }).catch(() => {});
    }
  }

  async showShop(isVisible: boolean): Promise<void> {
    if (this.isOnRealPc) return;
    const event = { gameId, feature: 'store', key: 'shop_visible', value: String(isVisible) };
    await this.#line.sendEvent(event).catch(() => {});
  }
}
