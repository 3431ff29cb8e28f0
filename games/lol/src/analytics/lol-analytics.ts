import { liveCompanion } from './build-import';
import { controls, gameOverlay } from './game-overlay';
import { highlights, postGame } from './highlights';
import { lc } from './lc';
import { champions, skillDetails, vrx } from './web-pages';

/** LoL's analytics events by feature, for the main process and the pages alike. */
export const LolAnalytics = {
  lc,
  champions,
  vrx,
  skillDetails,
  highlights,
  liveCompanion,
  controls,
  gameOverlay,
  postGame,
} as const;
