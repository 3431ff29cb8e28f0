import { gameOverlay } from './game-overlay';
import { recommendComp, recommendCompOverlay } from './recommend-comp';
import { compositionBuilder, elements, expertVideo, liveCompanion, profile } from './web-pages';

/** TFT's analytics events by feature, for the main process and the pages alike. */
export const TftAnalytics = {
  profile,
  liveCompanion,
  expertVideo,
  gameOverlay,
  compositionBuilder,
  elements,
  recommendComp,
  recommendCompOverlay,
} as const;
