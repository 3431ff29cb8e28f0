import { GameSet } from '@corvantile/game-tft/types/game-set';

/** As the game reports it. It is the current patch, and belongs to `set18`. */
export const GAME_VERSION = '16.24.731.4410';
/** Belongs to `set19`. */
export const NEXT_SET_GAME_VERSION = '17.1.740.1205';

/** Games of this queue are played in `OVERRIDE_SET`, the only set with power-ups. */
export const OVERRIDE_QUEUE_ID = 6110;
export const OVERRIDE_SET = GameSet.SET_15;

/** The backends give the same data under each of these. */
export const SERVED_SETS: readonly GameSet[] = [GameSet.SET_18, GameSet.SET_19, OVERRIDE_SET];

export const SETS_BY_VERSION = [
  { gameSet: GameSet.SET_17, minGameVersion: '16.8' },
  { gameSet: GameSet.SET_18, minGameVersion: '16.16' },
  { gameSet: GameSet.SET_19, minGameVersion: '17.1' },
];

export const CURRENT_PATCH = '18.8';

/** Dated from today, so that the last is never released and the current one never fresh. */
export const PATCHES = [
  { patch: '18.7', patchRiotApi: '16.23', set: GameSet.SET_18, daysAgo: 19 },
  { patch: CURRENT_PATCH, patchRiotApi: '16.24', set: GameSet.SET_18, daysAgo: 5 },
  { patch: '19.1', patchRiotApi: '17.1', set: GameSet.SET_19, daysAgo: -30 },
];
