import { type EnumValue, isStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';

/** Where the game client stands, in its own words. LoL and TFT share the client, and so these. */
export const LcuFlowSessionPhase = {
  None: 'None',
  Lobby: 'Lobby',
  Matchmaking: 'Matchmaking',
  ReadyCheck: 'ReadyCheck',
  ChampSelect: 'ChampSelect',
  GameStart: 'GameStart',
  InProgress: 'InProgress',
  TerminatedInError: 'TerminatedInError',
  WaitingForStats: 'WaitingForStats',
  PreEndOfGame: 'PreEndOfGame',
  EndOfGame: 'EndOfGame',
  Reconnect: 'Reconnect',
} as const;
export type LcuFlowSessionPhase = EnumValue<typeof LcuFlowSessionPhase>;

/** The page that the live companion shows. */
export const LCStep = {
  HOME: 'home',
  MATCHMAKING: 'matchmaking',
  /** Champion select. The client's own lobby counts as `HOME`. */
  LOBBY: 'lobby',
  /** From the loading screen until the game ends. */
  PRE_GAME: 'pre-game',
  POST_GAME: 'post-game',
} as const;
export type LCStep = EnumValue<typeof LCStep>;

const STEP_OF_PHASE: Record<LcuFlowSessionPhase, LCStep> = {
  None: LCStep.HOME,
  Lobby: LCStep.HOME,
  Matchmaking: LCStep.MATCHMAKING,
  ReadyCheck: LCStep.MATCHMAKING,
  ChampSelect: LCStep.LOBBY,
  GameStart: LCStep.PRE_GAME,
  InProgress: LCStep.PRE_GAME,
  TerminatedInError: LCStep.PRE_GAME,
  Reconnect: LCStep.PRE_GAME,
  WaitingForStats: LCStep.POST_GAME,
  PreEndOfGame: LCStep.POST_GAME,
  EndOfGame: LCStep.POST_GAME,
};

export function mapFlowPhaseOnLcPhase(phase: string | null | undefined): LCStep {
  return isStrEnumValue(LcuFlowSessionPhase, phase) ? STEP_OF_PHASE[phase] : LCStep.HOME;
}

/** Seen from the observed player. */
export const LcTeamKind = {
  ALLY: 'ally',
  ENEMY: 'enemy',
} as const;
export type LcTeamKind = EnumValue<typeof LcTeamKind>;
