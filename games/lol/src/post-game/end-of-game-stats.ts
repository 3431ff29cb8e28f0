import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';

export const EofPlayerPosition = {
  BOTTOM: 'BOTTOM',
  MIDDLE: 'MIDDLE',
  TOP: 'TOP',
  JUNGLE: 'JUNGLE',
  UTILITY: 'UTILITY',
  NONE: 'NONE',
} as const;
export type EofPlayerPosition = EnumValue<typeof EofPlayerPosition>;

/**
 * By names such as `CHAMPIONS_KILLED`, or those of the match history: `pentaKills`. A player's flag is 0 or 1, and a
 * team's figures are the sums of its players'.
 */
export type EndOfGameFigures = Partial<Record<string, number>>;

export interface EndOfGamePlayer {
  /** "name#tag". Today's client gives the two parts instead. */
  riotId?: string;
  riotIdGameName?: string;
  riotIdTagLine?: string;
  /** Empty for a human. A bot has no other name. */
  summonerName?: string;
  summonerId: number;
  profileIconId: number;
  championId: number;
  /** In the player's language. */
  championName?: string;
  spell1Id: number;
  spell2Id: number;
  teamId: number;
  /** An `EofPlayerPosition`, or empty. */
  selectedPosition: string;
  /** An `EofPlayerPosition`, or another word such as "AFK". */
  detectedTeamPosition: string;
  items: number[];
  stats: EndOfGameFigures;
}

export interface EndOfGameTeam {
  teamId: number;
  isWinningTeam: boolean;
  isPlayerTeam?: boolean;
  championBans?: number[];
  stats: EndOfGameFigures;
  players: EndOfGamePlayer[];
}

/** What the client's end screen shows. The real one also holds the keys to the chat room: never log it whole. */
export interface EndOfGameStatsBlock {
  gameId: number;
  /** In seconds. */
  gameLength: number;
  gameMode: string;
  gameType: string;
  gameEndedInEarlySurrender?: boolean;
  /** This tells of the user's own team only. */
  teamEarlySurrendered?: boolean;
  teams: EndOfGameTeam[];
}
