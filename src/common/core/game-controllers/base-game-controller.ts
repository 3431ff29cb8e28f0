import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';

/** Works only while its game runs. A launcher recognises the controllers among a module's objects by this class. */
export abstract class BaseGameController {
  abstract onGameStarted(gameInfo: GameLaunchedEvent): Promise<void>;
  abstract onGameStopped(gameInfo: GameLaunchedEvent): Promise<void>;
}
