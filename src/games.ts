import type { GameModule } from '@corvantile/common/game-controllers/game-module';
import { lolModule } from './lol/bootstrap';
import { tftModule } from './tft/bootstrap';

/** Every game with code of its own, in start order. A new one costs its folders and a line here. */
export const games: readonly GameModule[] = [lolModule, tftModule];
