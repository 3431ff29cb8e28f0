import type { EnumValue } from '../../common/utils/enums';

/** The phase of a match. A game in progress is `LOADING_SCREEN` until it is known to be live. */
export const LiveCompanionGamePhase = {
  INITIAL: 'INITIAL',
  DECLARE_CHAMP: 'DECLARE_CHAMP',
  BAN: 'BAN',
  CHOOSE_CHAMP: 'CHOOSE_CHAMP',
  CHOOSE_LOADOUT: 'CHOOSE_LOADOUT',
  LOADING_SCREEN: 'LOADING_SCREEN',
  LIVE: 'LIVE',
  END_OF_GAME: 'END_OF_GAME',
} as const;
export type LiveCompanionGamePhase = EnumValue<typeof LiveCompanionGamePhase>;

/** Whether the companion watches a game opened from a page or the user's own game on this computer. */
export const LiveCompanionObservingType = {
  LIVE_GAME_WEB_OR_DESKTOP: 0,
  OWN_DESKTOP_GAME: 1,
} as const;
export type LiveCompanionObservingType = EnumValue<typeof LiveCompanionObservingType>;
