// Made from schema/lol-dynamic.graphql by `npm run graphql`. Edit that file, not this one.

import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';

/**
 * Each enum here is a constant object plus a type of the same name, so one import serves both as
 * value and as type. The `as const` keeps the literal texts; without it the values would widen to
 * string. UNKNOWN is what the analytics send when a queue is null or empty.
 */
export const VirtualQueue = {
  ARAM: 'ARAM',
  ARENA: 'ARENA',
  BLIND_PICK: 'BLIND_PICK',
  NEXUS_BLITZ: 'NEXUS_BLITZ',
  NORMAL_BLIND: 'NORMAL_BLIND',
  NORMAL_DRAFT: 'NORMAL_DRAFT',
  OTHER: 'OTHER',
  QUICK_PLAY: 'QUICK_PLAY',
  RANKED_FLEX: 'RANKED_FLEX',
  RANKED_SOLO: 'RANKED_SOLO',
  SCOUTING_GROUNDS: 'SCOUTING_GROUNDS',
  SWIFTPLAY: 'SWIFTPLAY',
  UNKNOWN: 'UNKNOWN',
} as const;
/**
 * Derived from the object, so a value added above reaches the type without a second edit.
 */
export type VirtualQueue = EnumValue<typeof VirtualQueue>;

/**
 * Not a superset of VirtualQueue: it adds ALL and MOST_POPULAR but lacks ARAM, ARENA, BLIND_PICK,
 * NEXUS_BLITZ and UNKNOWN. A played queue therefore cannot be passed here without a check.
 */
export const DefaultVirtualQueue = {
  ALL: 'ALL',
  MOST_POPULAR: 'MOST_POPULAR',
  NORMAL_BLIND: 'NORMAL_BLIND',
  NORMAL_DRAFT: 'NORMAL_DRAFT',
  OTHER: 'OTHER',
  QUICK_PLAY: 'QUICK_PLAY',
  RANKED_FLEX: 'RANKED_FLEX',
  RANKED_SOLO: 'RANKED_SOLO',
  SCOUTING_GROUNDS: 'SCOUTING_GROUNDS',
  SWIFTPLAY: 'SWIFTPLAY',
} as const;
export type DefaultVirtualQueue = EnumValue<typeof DefaultVirtualQueue>;

/**
 * A concrete role, with UNKNOWN as the fallback that matchProps sends for a missing one. These are
 * codes, not display texts: analytics of build imports show 'ADC' as 'Bottom'.
 */
export const Rolename = {
  ADC: 'ADC',
  JUNGLE: 'JUNGLE',
  MID: 'MID',
  SUPPORT: 'SUPPORT',
  TOP: 'TOP',
  UNKNOWN: 'UNKNOWN',
} as const;
export type Rolename = EnumValue<typeof Rolename>;

/**
 * The five roles plus the choices ALL and MOST_POPULAR. It has no UNKNOWN, so a Rolename must be
 * narrowed before it fits.
 */
export const DefaultRolename = {
  ADC: 'ADC',
  ALL: 'ALL',
  JUNGLE: 'JUNGLE',
  MID: 'MID',
  MOST_POPULAR: 'MOST_POPULAR',
  SUPPORT: 'SUPPORT',
  TOP: 'TOP',
} as const;
export type DefaultRolename = EnumValue<typeof DefaultRolename>;

/**
 * DefaultRolename without ALL. Each value here fits DefaultRolename, but not the other way round.
 */
export const MostPopularRolename = {
  ADC: 'ADC',
  JUNGLE: 'JUNGLE',
  MID: 'MID',
  MOST_POPULAR: 'MOST_POPULAR',
  SUPPORT: 'SUPPORT',
  TOP: 'TOP',
} as const;
export type MostPopularRolename = EnumValue<typeof MostPopularRolename>;

/**
 * ALL and UNKNOWN are not places: code that lists regions for a player to pick, or builds
 * something for each region, has to treat them apart.
 */
export const Region = {
  ALL: 'ALL',
  BR: 'BR',
  EUNE: 'EUNE',
  EUW: 'EUW',
  JP: 'JP',
  KR: 'KR',
  LAN: 'LAN',
  LAS: 'LAS',
  ME: 'ME',
  NA: 'NA',
  OCE: 'OCE',
  PBE: 'PBE',
  PH: 'PH',
  RU: 'RU',
  SG: 'SG',
  TH: 'TH',
  TR: 'TR',
  TW: 'TW',
  UNKNOWN: 'UNKNOWN',
  VN: 'VN',
} as const;
export type Region = EnumValue<typeof Region>;

/**
 * The members are in alphabetical order, not in order of rank: CHALLENGER stands before DIAMOND
 * and IRON after GRANDMASTER. Comparing tiers needs an order kept elsewhere.
 */
export const SummonerTier = {
  BRONZE: 'BRONZE',
  CHALLENGER: 'CHALLENGER',
  DIAMOND: 'DIAMOND',
  EMERALD: 'EMERALD',
  GOLD: 'GOLD',
  GRANDMASTER: 'GRANDMASTER',
  IRON: 'IRON',
  MASTER: 'MASTER',
  PLATINUM: 'PLATINUM',
  SILVER: 'SILVER',
  UNRANKED: 'UNRANKED',
} as const;
export type SummonerTier = EnumValue<typeof SummonerTier>;

/**
 * Alphabetical as well, so a position in this object must not be read as a grade.
 */
export const TierLevel = {
  A: 'A',
  B: 'B',
  C: 'C',
  D: 'D',
  S: 'S',
} as const;
export type TierLevel = EnumValue<typeof TierLevel>;

/**
 * MOST_POPULAR is also a value of the queue and role choices. Equal literal texts are one type to
 * TypeScript, so the compiler does not notice when one enum's member is used for another's.
 */
export const LolChampionBuildType = {
  ALTERNATIVE: 'ALTERNATIVE',
  HIGHEST_WIN_RATE: 'HIGHEST_WIN_RATE',
  MATCHUP_SPECIFIC: 'MATCHUP_SPECIFIC',
  MOST_POPULAR: 'MOST_POPULAR',
  OFF_META: 'OFF_META',
  OPTIONAL: 'OPTIONAL',
  PRO_PLAYERS: 'PRO_PLAYERS',
  RECOMMENDED: 'RECOMMENDED',
} as const;
export type LolChampionBuildType = EnumValue<typeof LolChampionBuildType>;

/**
 * Going through the members does not follow a build's progress: FifthItem comes before FirstCore
 * and FourthItem, and Starter comes last.
 */
export const LolChampionBuildItemsListType = {
  Boots: 'Boots',
  Core: 'Core',
  Early: 'Early',
  FifthItem: 'FifthItem',
  FirstCore: 'FirstCore',
  FourthItem: 'FourthItem',
  FullBuild: 'FullBuild',
  MythicItem: 'MythicItem',
  SecondCore: 'SecondCore',
  Situational: 'Situational',
  SixthItem: 'SixthItem',
  Starter: 'Starter',
} as const;
export type LolChampionBuildItemsListType = EnumValue<typeof LolChampionBuildItemsListType>;

/**
 * All is a choice across rarities, not a rarity that a single augment would have.
 */
export const LolChampionBuildAugmentRarity = {
  All: 'All',
  Gold: 'Gold',
  Prismatic: 'Prismatic',
  Silver: 'Silver',
} as const;
export type LolChampionBuildAugmentRarity = EnumValue<typeof LolChampionBuildAugmentRarity>;

/**
 * Besides single ranks this has ranges such as DiamondPlus and Diamond2Plus. The texts are cased
 * unlike SummonerTier: 'GrandMaster' here, 'GRANDMASTER' there. Upper-casing is no full
 * conversion, since 'DIAMONDPLUS' is no tier and UNRANKED has no partner here.
 */
export const LolChampionRank = {
  All: 'All',
  Bronze: 'Bronze',
  Challenger: 'Challenger',
  Diamond: 'Diamond',
  Diamond2Plus: 'Diamond2Plus',
  DiamondPlus: 'DiamondPlus',
  Emerald: 'Emerald',
  EmeraldPlus: 'EmeraldPlus',
  Gold: 'Gold',
  GrandMaster: 'GrandMaster',
  Iron: 'Iron',
  Master: 'Master',
  MasterPlus: 'MasterPlus',
  Platinum: 'Platinum',
  PlatinumPlus: 'PlatinumPlus',
  Pro: 'Pro',
  Silver: 'Silver',
  Unknown: 'Unknown',
} as const;
export type LolChampionRank = EnumValue<typeof LolChampionRank>;

/**
 * Holds the same values as LolChampionRank, so the two types are interchangeable for as long as
 * both lists agree. A value added to just one of them ends that.
 */
export const LolChampionRankFilter = {
  All: 'All',
  Bronze: 'Bronze',
  Challenger: 'Challenger',
  Diamond: 'Diamond',
  Diamond2Plus: 'Diamond2Plus',
  DiamondPlus: 'DiamondPlus',
  Emerald: 'Emerald',
  EmeraldPlus: 'EmeraldPlus',
  Gold: 'Gold',
  GrandMaster: 'GrandMaster',
  Iron: 'Iron',
  Master: 'Master',
  MasterPlus: 'MasterPlus',
  Platinum: 'Platinum',
  PlatinumPlus: 'PlatinumPlus',
  Pro: 'Pro',
  Silver: 'Silver',
  Unknown: 'Unknown',
} as const;
export type LolChampionRankFilter = EnumValue<typeof LolChampionRankFilter>;

/**
 * A separate ladder: Gladiator and Wood exist only here, and the ranks above Gold in
 * LolChampionRankFilter are absent, so a chosen rank cannot simply be carried over between the
 * two.
 */
export const LolChampionArenaRankFilter = {
  All: 'All',
  Bronze: 'Bronze',
  Gladiator: 'Gladiator',
  Gold: 'Gold',
  Silver: 'Silver',
  Unknown: 'Unknown',
  Wood: 'Wood',
} as const;
export type LolChampionArenaRankFilter = EnumValue<typeof LolChampionArenaRankFilter>;

/**
 * ARAM stands beside the skill bands, so this is not a pure scale from low to high.
 */
export const LolChampionELO = {
  ALL: 'ALL',
  ARAM: 'ARAM',
  HIGH: 'HIGH',
  LOW: 'LOW',
} as const;
export type LolChampionELO = EnumValue<typeof LolChampionELO>;

/**
 * The plain CSD15, GD15 and XPD15 are distinct from those with the ADC_ prefix. The jungle prefix
 * is JNGL_, not the role's own 'JUNGLE', so a field name cannot be put together from a Rolename
 * value.
 */
export const LolChampionCountersSortField = {
  ADC_CSD15: 'ADC_CSD15',
  ADC_GD15: 'ADC_GD15',
  ADC_XPD15: 'ADC_XPD15',
  CHAMP_SLUG: 'CHAMP_SLUG',
  CSD15: 'CSD15',
  DELTA: 'DELTA',
  GD15: 'GD15',
  ICD: 'ICD',
  JNGL_CSD15: 'JNGL_CSD15',
  LVL2: 'LVL2',
  MATCHES: 'MATCHES',
  MATCHUP_ROLE: 'MATCHUP_ROLE',
  NO_PRCNT: 'NO_PRCNT',
  WR: 'WR',
  XPD15: 'XPD15',
} as const;
export type LolChampionCountersSortField = EnumValue<typeof LolChampionCountersSortField>;

/**
 * One value concerns synergy and two concern matchups, so a reader has to handle both relations.
 */
export const LolChampionMatchupSynergyType = {
  BestSynergy: 'BestSynergy',
  StrongAgainst: 'StrongAgainst',
  WeekAgainst: 'WeekAgainst',
} as const;
export type LolChampionMatchupSynergyType = EnumValue<typeof LolChampionMatchupSynergyType>;

export const SynergiesListType = {
  All: 'All',
  Best: 'Best',
} as const;
export type SynergiesListType = EnumValue<typeof SynergiesListType>;

/**
 * There is no value for unknown, so missing data has to be expressed outside this enum.
 */
export const PowerSpikeValue = {
  GOOD: 'GOOD',
  OK: 'OK',
  POOR: 'POOR',
} as const;
export type PowerSpikeValue = EnumValue<typeof PowerSpikeValue>;

/**
 * Listed alphabetically; code that shows skills in another order has to bring that order itself.
 */
export const SkillKey = {
  E: 'E',
  PASSIVE: 'PASSIVE',
  Q: 'Q',
  R: 'R',
  W: 'W',
} as const;
export type SkillKey = EnumValue<typeof SkillKey>;

/**
 * Modes are coarser than queues. Three names also occur in VirtualQueue, but SUMMONER_RIFT does
 * not, so a mode cannot stand in for a queue.
 */
export const GameMode = {
  ARAM: 'ARAM',
  ARENA: 'ARENA',
  NEXUS_BLITZ: 'NEXUS_BLITZ',
  SUMMONER_RIFT: 'SUMMONER_RIFT',
} as const;
export type GameMode = EnumValue<typeof GameMode>;

/**
 * The casing is mixed: 'OTP' is upper case while 'Pro' is not. Compare with the members rather
 * than with typed-out texts.
 */
export const ProPlayerType = {
  OTP: 'OTP',
  Other: 'Other',
  Pro: 'Pro',
  Streamer: 'Streamer',
} as const;
export type ProPlayerType = EnumValue<typeof ProPlayerType>;

/**
 * These values are lower case, unlike most enums above, and comparisons are case-sensitive.
 */
export const LolPlayerVrxType = {
  aggression: 'aggression',
  consistency: 'consistency',
  farming: 'farming',
  fighting: 'fighting',
  objectives: 'objectives',
  survivability: 'survivability',
  versatility: 'versatility',
  vision: 'vision',
} as const;
export type LolPlayerVrxType = EnumValue<typeof LolPlayerVrxType>;

export const LolVrxGuideType = {
  article: 'article',
  infographics: 'infographics',
  video: 'video',
} as const;
export type LolVrxGuideType = EnumValue<typeof LolVrxGuideType>;

/**
 * The same four values as PlaystyleBadgeType, and PositivityType plus NEUTRAL. A metric that is
 * not POSITIVE is therefore not necessarily NEGATIVE.
 */
export const LolVrxMetricType = {
  NEGATIVE: 'NEGATIVE',
  NEUTRAL: 'NEUTRAL',
  POSITIVE: 'POSITIVE',
  UNKNOWN: 'UNKNOWN',
} as const;
export type LolVrxMetricType = EnumValue<typeof LolVrxMetricType>;

/**
 * Without an UNKNOWN member, a switch that covers these five is complete for the compiler, and a
 * new format then shows up where it is not handled.
 */
export const LolVrxMetricValueFormat = {
  MULTIPLY: 'MULTIPLY',
  PERCENT: 'PERCENT',
  RAW: 'RAW',
  ROUND: 'ROUND',
  TIME: 'TIME',
} as const;
export type LolVrxMetricValueFormat = EnumValue<typeof LolVrxMetricValueFormat>;

export const LolVrxTimeFrameOption = {
  LAST_PATCH: 'LAST_PATCH',
  SEASON: 'SEASON',
  SPLIT: 'SPLIT',
} as const;
export type LolVrxTimeFrameOption = EnumValue<typeof LolVrxTimeFrameOption>;

/**
 * The 10 is part of the text; code that needs the number has to map it.
 */
export const LolPlayerTierVrxLimit = {
  ALL: 'ALL',
  TOP10: 'TOP10',
} as const;
export type LolPlayerTierVrxLimit = EnumValue<typeof LolPlayerTierVrxLimit>;

/**
 * Many metrics come in pairs, such as kills and kills15, but not all: csd15, goldDiff15 and ka15
 * have no plain form, and csSharePost15 uses a different ending. Adding or cutting '15' therefore
 * does not reliably give another member. The casing also differs from the sort fields, which have
 * 'CSD15' for 'csd15'.
 */
export const LolPlayerPerformanceMetricType = {
  assists: 'assists',
  assists15: 'assists15',
  controlWardsPlaced: 'controlWardsPlaced',
  controlWardsPlaced15: 'controlWardsPlaced15',
  counterJungling: 'counterJungling',
  cs: 'cs',
  cs15: 'cs15',
  csSharePost15: 'csSharePost15',
  csd15: 'csd15',
  csm: 'csm',
  damageDealtToTurrets: 'damageDealtToTurrets',
  damageDiffPerMinute: 'damageDiffPerMinute',
  damageShare: 'damageShare',
  deaths: 'deaths',
  deaths15: 'deaths15',
  dpm: 'dpm',
  duelWinPercent: 'duelWinPercent',
  firstBloodParticipation: 'firstBloodParticipation',
  gankDeaths: 'gankDeaths',
  ganks: 'ganks',
  ganksFailed: 'ganksFailed',
  goldDiff15: 'goldDiff15',
  goldShare: 'goldShare',
  gpm: 'gpm',
  ka15: 'ka15',
  kda: 'kda',
  killParticipation: 'killParticipation',
  killParticipation15: 'killParticipation15',
  killShare: 'killShare',
  kills: 'kills',
  kills15: 'kills15',
  largestMultiKill: 'largestMultiKill',
  soloDeaths: 'soloDeaths',
  soloKills: 'soloKills',
  teamFirstDragon: 'teamFirstDragon',
  teamFirstDragonTime: 'teamFirstDragonTime',
  teamFirstRiftHeradTime: 'teamFirstRiftHeradTime',
  timeFirstTurretKill: 'timeFirstTurretKill',
  timeToFirstBase: 'timeToFirstBase',
  timeToFirstKill: 'timeToFirstKill',
  visionScore: 'visionScore',
  wardsCleared: 'wardsCleared',
  wardsCleared15: 'wardsCleared15',
  wardsPlaced: 'wardsPlaced',
  wardsPlaced15: 'wardsPlaced15',
} as const;
export type LolPlayerPerformanceMetricType = EnumValue<typeof LolPlayerPerformanceMetricType>;

/**
 * Only the two extremes exist, with no neutral value between them.
 */
export const LolPlayerChampionMatchupType = {
  Best: 'Best',
  Worst: 'Worst',
} as const;
export type LolPlayerChampionMatchupType = EnumValue<typeof LolPlayerChampionMatchupType>;

export const LolPlayerChampionStatsType = {
  MostPlayed: 'MostPlayed',
  PlayedVs: 'PlayedVs',
  Pro: 'Pro',
} as const;
export type LolPlayerChampionStatsType = EnumValue<typeof LolPlayerChampionStatsType>;

/**
 * Identical in values to SortOrder, so either is accepted where the other is asked for.
 */
export const LolPlayerSort = {
  ASC: 'ASC',
  DESC: 'DESC',
} as const;
export type LolPlayerSort = EnumValue<typeof LolPlayerSort>;

/**
 * Shares CSD15, GD15 and XPD15 with the counters' sort fields, but names other columns
 * differently: WINRATE and GAMES here, WR and MATCHES there. A sort field must come from the enum
 * of its own list.
 */
export const LolPlayerSortField = {
  CSD15: 'CSD15',
  CSM: 'CSM',
  DDPM: 'DDPM',
  DPM: 'DPM',
  GAMES: 'GAMES',
  GD15: 'GD15',
  KDA: 'KDA',
  KP: 'KP',
  LP: 'LP',
  WINRATE: 'WINRATE',
  XPD15: 'XPD15',
} as const;
export type LolPlayerSortField = EnumValue<typeof LolPlayerSortField>;

export const SortOrder = {
  ASC: 'ASC',
  DESC: 'DESC',
} as const;
export type SortOrder = EnumValue<typeof SortOrder>;

/**
 * Kind, priority and type are three separate properties of a badge. Each has its own UNKNOWN, so
 * one being unknown says nothing about the others.
 */
export const PlaystyleBadgeKind = {
  GAME: 'GAME',
  VRX: 'VRX',
  UNKNOWN: 'UNKNOWN',
} as const;
export type PlaystyleBadgeKind = EnumValue<typeof PlaystyleBadgeKind>;

/**
 * There is no low priority; UNKNOWN should not be taken for one.
 */
export const PlaystyleBadgePriority = {
  HIGH: 'HIGH',
  NORMAL: 'NORMAL',
  UNKNOWN: 'UNKNOWN',
} as const;
export type PlaystyleBadgePriority = EnumValue<typeof PlaystyleBadgePriority>;

export const PlaystyleBadgeType = {
  NEGATIVE: 'NEGATIVE',
  NEUTRAL: 'NEUTRAL',
  POSITIVE: 'POSITIVE',
  UNKNOWN: 'UNKNOWN',
} as const;
export type PlaystyleBadgeType = EnumValue<typeof PlaystyleBadgeType>;

/**
 * The name is written LoL, unlike the neighbouring Lol enums, and imports are case-sensitive.
 */
export const LoLProfileSource = {
  PREGAME: 'PREGAME',
  WEB: 'WEB',
} as const;
export type LoLProfileSource = EnumValue<typeof LoLProfileSource>;

/**
 * Mixes progress and outcome: in progress, refreshed and up to date are no failures, while not
 * found and the two errors are. A check for one error value does not cover the other.
 */
export const LolProfileEvent = {
  PROFILE_INTERNAL_ERROR: 'PROFILE_INTERNAL_ERROR',
  PROFILE_IN_PROGRESS: 'PROFILE_IN_PROGRESS',
  PROFILE_NOT_FOUND: 'PROFILE_NOT_FOUND',
  PROFILE_REFRESHED: 'PROFILE_REFRESHED',
  PROFILE_RIOT_ERROR: 'PROFILE_RIOT_ERROR',
  PROFILE_UP_TO_DATE: 'PROFILE_UP_TO_DATE',
} as const;
export type LolProfileEvent = EnumValue<typeof LolProfileEvent>;

/**
 * FAILED_TOKENS_EXPIRED is a value of its own, so comparing with FAILED does not catch it. The
 * private and missing account cases are separate as well.
 */
export const ValSubscriptionUpdateMessageStatus = {
  FAILED: 'FAILED',
  FAILED_TOKENS_EXPIRED: 'FAILED_TOKENS_EXPIRED',
  IN_PROGRESS: 'IN_PROGRESS',
  LOCKED: 'LOCKED',
  NO_GAMES_FOUND: 'NO_GAMES_FOUND',
  RIOT_PLAYER_ACCOUNT_IS_PRIVATE: 'RIOT_PLAYER_ACCOUNT_IS_PRIVATE',
  RIOT_PLAYER_ACCOUNT_NOT_FOUND: 'RIOT_PLAYER_ACCOUNT_NOT_FOUND',
  UP_TO_DATE: 'UP_TO_DATE',
} as const;
export type ValSubscriptionUpdateMessageStatus = EnumValue<typeof ValSubscriptionUpdateMessageStatus>;

/**
 * Because of DRAW, a match that was not won is not necessarily lost.
 */
export const MatchResult = {
  DRAW: 'DRAW',
  LOST: 'LOST',
  WON: 'WON',
} as const;
export type MatchResult = EnumValue<typeof MatchResult>;

export const LolMatchTeamId = {
  BLUE: 'BLUE',
  RED: 'RED',
} as const;
export type LolMatchTeamId = EnumValue<typeof LolMatchTeamId>;

/**
 * The same two values as LolMatchTeamId, so the compiler accepts either in place of the other.
 */
export const TeamKind = {
  BLUE: 'BLUE',
  RED: 'RED',
} as const;
export type TeamKind = EnumValue<typeof TeamKind>;

export const LolMatchTeamDragonType = {
  Air: 'Air',
  Chemtech: 'Chemtech',
  Earth: 'Earth',
  Elder: 'Elder',
  Fire: 'Fire',
  Hextech: 'Hextech',
  Water: 'Water',
} as const;
export type LolMatchTeamDragonType = EnumValue<typeof LolMatchTeamDragonType>;

/**
 * Tower counts here too, despite the enum's name. Dragons are one value, Drake, without the
 * element that LolMatchTeamDragonType tells.
 */
export const LolMatchTeamMonsterType = {
  Baron: 'Baron',
  Drake: 'Drake',
  Tower: 'Tower',
} as const;
export type LolMatchTeamMonsterType = EnumValue<typeof LolMatchTeamMonsterType>;

/**
 * The casing varies from member to member: HighestCS but HighestKda. 'MVP' here and 'mvp' among
 * the badge slugs are different texts.
 */
export const LolMatchPlayerHighlightType = {
  HighestCS: 'HighestCS',
  HighestKda: 'HighestKda',
  MVP: 'MVP',
  MostDmg: 'MostDmg',
  MostGold: 'MostGold',
  MostWards: 'MostWards',
} as const;
export type LolMatchPlayerHighlightType = EnumValue<typeof LolMatchPlayerHighlightType>;

/**
 * Keys and values are the same snake-case slugs. A slug alone does not tell whether its badge is
 * praise or blame; LolPostGameBadgeType holds the two sides.
 */
export const LolPostGameBadgeSlug = {
  ahead_of_the_curve: 'ahead_of_the_curve',
  blood_thirsty: 'blood_thirsty',
  bringer_of_carnage: 'bringer_of_carnage',
  comeback_king: 'comeback_king',
  disregard: 'disregard',
  early_game_farmer: 'early_game_farmer',
  elite_skirmisher: 'elite_skirmisher',
  feeder: 'feeder',
  goblin_hoarder: 'goblin_hoarder',
  good_guy: 'good_guy',
  how_could_you: 'how_could_you',
  immortal: 'immortal',
  lane_tyrant: 'lane_tyrant',
  lights_on: 'lights_on',
  master_duelist: 'master_duelist',
  most_experienced_player: 'most_experienced_player',
  mvp: 'mvp',
  never_slacking: 'never_slacking',
  no_control: 'no_control',
  no_dragons_taken: 'no_dragons_taken',
  on_fire: 'on_fire',
  ouch_you_hurt: 'ouch_you_hurt',
  penta_kill: 'penta_kill',
  pick_up_artist: 'pick_up_artist',
  quadra_kill: 'quadra_kill',
  ready_to_rumble: 'ready_to_rumble',
  safety_first: 'safety_first',
  servant_of_darkness: 'servant_of_darkness',
  stomp: 'stomp',
  superior_jungler: 'superior_jungler',
  survivor: 'survivor',
  team_player: 'team_player',
  teamfight_god: 'teamfight_god',
  triple_kill: 'triple_kill',
  visionary: 'visionary',
  wanderer: 'wanderer',
  wrecking_ball: 'wrecking_ball',
} as const;
export type LolPostGameBadgeSlug = EnumValue<typeof LolPostGameBadgeSlug>;

/**
 * Cased 'Negative' and 'Positive', so these texts do not equal the upper-case ones of
 * PositivityType.
 */
export const LolPostGameBadgeType = {
  Negative: 'Negative',
  Positive: 'Positive',
} as const;
export type LolPostGameBadgeType = EnumValue<typeof LolPostGameBadgeType>;

/**
 * Highlight items may carry this in lower case, which is why highlightsElementClicked upper-cases
 * before it compares with NEGATIVE. UNKNOWN is not NEGATIVE and so is reported there as
 * 'Positive'.
 */
export const PositivityType = {
  NEGATIVE: 'NEGATIVE',
  POSITIVE: 'POSITIVE',
  UNKNOWN: 'UNKNOWN',
} as const;
export type PositivityType = EnumValue<typeof PositivityType>;

export const LOLGameUpdateInputStatus = {
  lol_game_finished: 'lol_game_finished',
  lol_game_leave: 'lol_game_leave',
  lol_game_started: 'lol_game_started',
} as const;
export type LOLGameUpdateInputStatus = EnumValue<typeof LOLGameUpdateInputStatus>;

/**
 * UNDEFINED_ACTION is an ordinary, truthy text, not JavaScript's undefined, so a truthiness check
 * does not filter it out.
 */
export const ChallengeAction = {
  ABORT: 'ABORT',
  ACTIVATE: 'ACTIVATE',
  COMPLETE: 'COMPLETE',
  FAIL: 'FAIL',
  PAUSE: 'PAUSE',
  RESULT_ACKNOWLEDGED: 'RESULT_ACKNOWLEDGED',
  START_GAME: 'START_GAME',
  UNDEFINED_ACTION: 'UNDEFINED_ACTION',
} as const;
export type ChallengeAction = EnumValue<typeof ChallengeAction>;

/**
 * MASTER_PLUS is one value where SummonerTier has MASTER, GRANDMASTER and CHALLENGER, and there is
 * no UNRANKED. A summoner's tier needs mapping before it can be compared with a challenge's.
 */
export const ChallengeTier = {
  BRONZE: 'BRONZE',
  DIAMOND: 'DIAMOND',
  EMERALD: 'EMERALD',
  GOLD: 'GOLD',
  IRON: 'IRON',
  MASTER_PLUS: 'MASTER_PLUS',
  PLATINUM: 'PLATINUM',
  SILVER: 'SILVER',
} as const;
export type ChallengeTier = EnumValue<typeof ChallengeTier>;

/**
 * Plain texts, not Error objects, so they carry no message or stack. An invalid queue, region or
 * role has its own code beside the general BAD_REQUEST, so handling only the latter misses them.
 */
export const Errors = {
  BAD_REQUEST: 'BAD_REQUEST',
  INTERNAL_ERROR: 'INTERNAL_ERROR',
  INVALID_QUEUE: 'INVALID_QUEUE',
  INVALID_REGION: 'INVALID_REGION',
  INVALID_ROLE: 'INVALID_ROLE',
  NOT_FOUND: 'NOT_FOUND',
  NO_LINKED_RIOT_ACCOUNT: 'NO_LINKED_RIOT_ACCOUNT',
  TIMEOUT_EXCEEDED: 'TIMEOUT_EXCEEDED',
  UNAUTHENTICATED: 'UNAUTHENTICATED',
} as const;
export type Errors = EnumValue<typeof Errors>;

export const Platform = {
  desktop: 'desktop',
  web: 'web',
} as const;
export type Platform = EnumValue<typeof Platform>;
