import { GameSet, GameSetsAvailable, PREV_GAME_SET } from '@corvantile/game-tft/types/game-set';

export const [CURRENT_SET, NEXT_SET] = GameSetsAvailable as [GameSet, GameSet];

/** As the game reports it. It is the current patch, and belongs to `CURRENT_SET`. */
export const GAME_VERSION = '16.24.731.4410';
/** Belongs to `NEXT_SET`. */
export const NEXT_SET_GAME_VERSION = '17.1.740.1205';

/** Games of this queue are played in `OVERRIDE_SET`, the only set with power-ups. */
export const OVERRIDE_QUEUE_ID = 6110;
export const OVERRIDE_SET = GameSet.SET_15;

/** The backends give the same data under each of these. */
export const SERVED_SETS: readonly GameSet[] = [CURRENT_SET, NEXT_SET, OVERRIDE_SET];

export const SETS_BY_VERSION = [
  { gameSet: PREV_GAME_SET, minGameVersion: '16.8' },
  { gameSet: CURRENT_SET, minGameVersion: '16.16' },
  { gameSet: NEXT_SET, minGameVersion: '17.1' },
];

export const CURRENT_PATCH = '18.8';

/** Dated from today, so that the last is never released and the current one never fresh. */
export const PATCHES = [
  { patch: '18.7', patchRiotApi: '16.23', set: CURRENT_SET, daysAgo: 19 },
  { patch: CURRENT_PATCH, patchRiotApi: '16.24', set: CURRENT_SET, daysAgo: 5 },
  { patch: '19.1', patchRiotApi: '17.1', set: NEXT_SET, daysAgo: -30 },
];
