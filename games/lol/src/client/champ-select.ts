import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';

export const ChampSelectSessionActionType = {
  BAN: 'ban',
  PICK: 'pick',
  TEN_BANS_REVEAL: 'ten_bans_reveal',
  PHASE_TRANSITION: 'phase_transition',
  VOTE: 'vote',
  VOTE_TRANSITION: 'vote_transition',
  TEAM_VOTE_REVEAL: 'team_vote_reveal',
} as const;
export type ChampSelectSessionActionType = EnumValue<typeof ChampSelectSessionActionType>;

/** The phases of the timer in champion select. */
export const LcuChampSelectSessionPhase = {
  INIT: '',
  PLANNING: 'PLANNING',
  BAN_PICK: 'BAN_PICK',
  FINALIZATION: 'FINALIZATION',
  GAME_STARTING: 'GAME_STARTING',
} as const;
export type LcuChampSelectSessionPhase = EnumValue<typeof LcuChampSelectSessionPhase>;

/** Where on the map a player plays, as the client names it. */
export const TeamMatePosition = {
  BOTTOM: 'BOTTOM',
  MIDDLE: 'MIDDLE',
  TOP: 'TOP',
  JUNGLE: 'JUNGLE',
  UTILITY: 'UTILITY',
  LANE: 'LANE',
} as const;
export type TeamMatePosition = EnumValue<typeof TeamMatePosition>;

/** The app's word for each position. */
export const GameRole = {
  BOTTOM: 'adc',
  MIDDLE: 'mid',
  TOP: 'top',
  JUNGLE: 'jungle',
  UTILITY: 'support',
  LANE: 'adc',
} as const satisfies Record<TeamMatePosition, string>;
export type GameRole = EnumValue<typeof GameRole>;
