import type { Point } from '@corvantile/framework/geometry';

export type MatchLaneType = 'TOP_LANE' | 'MID_LANE' | 'BOT_LANE' | '';
export type MatchTowerType = 'OUTER_TURRET' | 'INNER_TURRET' | 'BASE_TURRET' | 'NEXUS_TURRET' | '';

/** Every kind has every member: an empty text or 0 where it does not apply. */
export interface MatchTimelineEvent {
  /** Null for an assister who is no player. */
  assistingParticipantIds: (number | null)[];
  buildingType: 'TOWER_BUILDING' | 'INHIBITOR_BUILDING' | '';
  itemId: number;
  /** Absent or 0 for a minion, a turret or a monster. */
  killerId?: number;
  laneType: MatchLaneType;
  monsterSubType: string;
  monsterType: string;
  participantId: number;
  /** In map units. A timeline that the app has built knows none for a champion kill, and gives the map's centre. */
  position: Point;
  skillSlot: number;
  /** The team that has lost the building. */
  teamId: number;
  /** In milliseconds of game time. */
  timestamp: number;
  towerType: MatchTowerType;
  type: 'CHAMPION_KILL' | 'ELITE_MONSTER_KILL' | 'BUILDING_KILL';
  victimId?: number;
}

export interface MatchParticipantFrame {
  currentGold: number;
  dominionScore: number;
  jungleMinionsKilled: number;
  level: number;
  minionsKilled: number;
  participantId: number;
  position: Point;
  teamScore: number;
  totalGold: number;
  xp: number;
}

/** One minute: its events, and how the players stand at its end. */
export interface MatchTimelineFrame {
  /** In milliseconds of game time. */
  timestamp: number;
  events: MatchTimelineEvent[];
  /** By participant id. */
  participantFrames: Record<string, MatchParticipantFrame>;
}

/** The course of a finished match as the client's match history tells it. */
export interface MatchTimelineData {
  frames: MatchTimelineFrame[];
}
