/*
 * Gives the shape of a finished match and the table that translates its player figures to the end
 * screen's names. A match keeps players, their identities and teams in separate lists:
 * `participantId` joins a player to an identity, `teamId` to a team. The table is the one run-time
 * value, and its keys also feed the type of a player's stats, so a new row there adds an optional
 * figure to `MatchPlayerStats`.
 */
import type { EndOfGameFigures } from './end-of-game-stats';

/**
 * The figures that the match history and the end screen share, by their name in each. From time to time one takes the
 * history's name on the end screen too.
 */
export const END_OF_GAME_STAT_KEYS = {
  assists: 'ASSISTS',
  champLevel: 'LEVEL',
  damageDealtToObjectives: 'TOTAL_DAMAGE_DEALT_TO_OBJECTIVES',
  damageDealtToTurrets: 'TOTAL_DAMAGE_DEALT_TO_TURRETS',
  damageSelfMitigated: 'TOTAL_DAMAGE_SELF_MITIGATED',
  deaths: 'NUM_DEATHS',
  goldEarned: 'GOLD_EARNED',
  inhibitorKills: 'BARRACKS_KILLED',
  kills: 'CHAMPIONS_KILLED',
  largestCriticalStrike: 'LARGEST_CRITICAL_STRIKE',
  largestKillingSpree: 'LARGEST_KILLING_SPREE',
  largestMultiKill: 'LARGEST_MULTI_KILL',
  magicDamageDealt: 'MAGIC_DAMAGE_DEALT_PLAYER',
  magicDamageDealtToChampions: 'MAGIC_DAMAGE_DEALT_TO_CHAMPIONS',
  magicalDamageTaken: 'MAGIC_DAMAGE_TAKEN',
  neutralMinionsKilled: 'NEUTRAL_MINIONS_KILLED',
  neutralMinionsKilledEnemyJungle: 'NEUTRAL_MINIONS_KILLED_ENEMY_JUNGLE',
  neutralMinionsKilledTeamJungle: 'NEUTRAL_MINIONS_KILLED_YOUR_JUNGLE',
  perkPrimaryStyle: 'PERK_PRIMARY_STYLE',
  perkSubStyle: 'PERK_SUB_STYLE',
  physicalDamageDealt: 'PHYSICAL_DAMAGE_DEALT_PLAYER',
  physicalDamageDealtToChampions: 'PHYSICAL_DAMAGE_DEALT_TO_CHAMPIONS',
  physicalDamageTaken: 'PHYSICAL_DAMAGE_TAKEN',
  playerAugment1: 'PLAYER_AUGMENT_1',
  playerAugment2: 'PLAYER_AUGMENT_2',
  playerAugment3: 'PLAYER_AUGMENT_3',
  playerAugment4: 'PLAYER_AUGMENT_4',
  playerAugment5: 'PLAYER_AUGMENT_5',
  playerAugment6: 'PLAYER_AUGMENT_6',
  playerSubteamId: 'PLAYER_SUBTEAM',
  sightWardsBoughtInGame: 'SIGHT_WARDS_BOUGHT_IN_GAME',
  subteamPlacement: 'PLAYER_SUBTEAM_PLACEMENT',
  timeCCingOthers: 'TIME_CCING_OTHERS',
  totalDamageDealt: 'TOTAL_DAMAGE_DEALT',
  totalDamageDealtToChampions: 'TOTAL_DAMAGE_DEALT_TO_CHAMPIONS',
  totalDamageTaken: 'TOTAL_DAMAGE_TAKEN',
  totalHeal: 'TOTAL_HEAL',
  totalMinionsKilled: 'MINIONS_KILLED',
  totalTimeCrowdControlDealt: 'TOTAL_TIME_CROWD_CONTROL_DEALT',
  trueDamageDealt: 'TRUE_DAMAGE_DEALT_PLAYER',
  trueDamageDealtToChampions: 'TRUE_DAMAGE_DEALT_TO_CHAMPIONS',
  trueDamageTaken: 'TRUE_DAMAGE_TAKEN',
  turretKills: 'TURRETS_KILLED',
  visionScore: 'VISION_SCORE',
  visionWardsBoughtInGame: 'VISION_WARDS_BOUGHT_IN_GAME',
  wardsKilled: 'WARD_KILLED',
  wardsPlaced: 'WARD_PLACED',
} as const satisfies Record<string, keyof EndOfGameFigures>;

type RuneSlot = 0 | 1 | 2 | 3 | 4 | 5;
/**
 * Slots and variants multiply out, so `perk0Var1` to `perk5Var3` are 18 names. The members below
 * the first line have no row in the table above: code that walks the table doesn't fill them.
 */
type Figure =
  | keyof typeof END_OF_GAME_STAT_KEYS
  | `perk${RuneSlot}${'' | `Var${1 | 2 | 3}`}`
  | `item${0 | 1 | 2 | 3 | 4 | 5 | 6}`
  | 'goldSpent'
  | `${'double' | 'triple' | 'quadra' | 'penta'}Kills`;
/**
 * The first line stands for six names, from `firstBloodKill` to `firstInhibitorAssist`. The end
 * screen gives a player's flag as 0 or 1, so it has to become a boolean before it fits here.
 */
type Flag =
  | `first${'Blood' | 'Tower' | 'Inhibitor'}${'Kill' | 'Assist'}`
  | 'gameEndedInEarlySurrender'
  | 'gameEndedInSurrender'
  | 'teamEarlySurrendered'
  | 'causedEarlySurrender'
  | 'earlySurrenderAccomplice'
  | 'win';

/**
 * A figure may be absent, so a reader needs a fallback for it. A flag may not: whoever builds such
 * a record must set each one, even to false.
 */
export type MatchPlayerStats = { participantId: number } & Partial<Record<Figure, number>> &
  Record<Flag, boolean>;

/**
 * The participant id stands here, in `stats` and in `timeline`; a record built by hand has to fill
 * in all three.
 */
export interface MatchParticipantData {
  championId: number;
  highestAchievedSeasonTier: string;
  /** From 1. */
  participantId: number;
  spell1Id: number;
  spell2Id: number;
  stats: MatchPlayerStats;
  /** 100 for the side ORDER, 200 for CHAOS. */
  teamId: number;
  /**
   * Averages by stretch of the game, not the minute frames of `MatchTimelineData`. All seven
   * records, such as `creepsPerMinDeltas`, are required, but one without figures may be an empty
   * object.
   */
  timeline: { participantId: number; lane?: string; role?: string } & Record<
    `${'creeps' | 'csDiff' | 'damageTaken' | 'damageTakenDiff' | 'gold' | 'xp' | 'xpDiff'}PerMinDeltas`,
    Record<string, number>
  >;
}

/**
 * Says who played as a participant. Look it up by `participantId`, since the types promise no
 * shared order with `participants`.
 */
export interface MatchParticipantIdentityData {
  participantId: number;
  player: {
    accountId: number;
    currentAccountId: number;
    currentPlatformId: string;
    matchHistoryUri: string;
    platformId: string;
    profileIcon: number;
    summonerId: number;
    /** "name#tag", only in a record that the app has built. The client gives the two parts. */
    riotId?: string;
    /**
     * Optional, like the tag, because a record built by the app may carry `riotId` instead. A
     * reader has to cope with both forms.
     */
    gameName?: string;
    tagLine?: string;
  };
}

export interface MatchTeamData {
  bans: { championId: number }[];
  baronKills: number;
  dominionVictoryScore: number;
  dragonKills: number;
  firstBaron: boolean;
  firstBlood: boolean;
  firstDargon: boolean;
  firstInhibitor: boolean;
  firstTower: boolean;
  /**
   * This count and `towerKills` may be absent, unlike the other kill counts, so a sum over them
   * needs a fallback.
   */
  inhibitorKills?: number;
  riftHeraldKills: number;
  teamId: number;
  towerKills?: number;
  vilemawKills: number;
  /**
   * A word, where a player's `stats.win` is a boolean. 'Fail' is truthy too, so compare with 'Win'
   * instead of testing the value.
   */
  win: 'Win' | 'Fail';
}

/** A finished match as the client's match history tells it. */
export interface MatchDetailsData {
  /** In milliseconds since the epoch. */
  gameCreation: number;
  gameCreationDate: string;
  /** In seconds. */
  gameDuration: number;
  gameId: number;
  gameMode: string;
  gameType: string;
  gameVersion: string;
  mapId: number;
  participantIdentities: MatchParticipantIdentityData[];
  participants: MatchParticipantData[];
  platformId: string;
  queueId: number;
  seasonId: number;
  teams: MatchTeamData[];
}
