/*
 * Vocabularies as constant objects, each paired with a type of the same name that `EnumValue`
 * derives from it, plus two plain lists. Values and types live in separate namespaces in
 * TypeScript, so one import serves both as `ProfilePageSection.LpGains` and as the type of a
 * parameter. `as const` keeps the literal values in the types; without it they would widen to
 * `string` or `number`. It does not freeze the objects at run time.
 */
import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';

// The vocabulary of the web app's champion, profile and pre-game pages.

/** A segment of the page's path. */
export const ChampionPageSection = {
  BUILDS: 'build',
  RUNES: 'runes',
  EXPERT_GUIDE: 'expert-videoguide',
  ARENA_BUILDS: 'arena-builds',
  NEXUS_BLITZ_BUILDS: 'nexus-build',
  ARAM_BUILDS: 'aram-builds',
  MAYHEM_BUILDS: 'mayhem-builds',
  COUNTERS: 'counters',
  GUIDE: 'guide',
  COMBOS: 'combos',
  LIVE_GAMES: 'live-games',
  LEADERBOARD: 'leaderboard',
} as const;
/**
 * Derived from the object, so a new section is added there and reaches this type without a second
 * edit.
 */
export type ChampionPageSection = EnumValue<typeof ChampionPageSection>;

// @unused
export const championPageSectionsOrder: readonly ChampionPageSection[] = [
  ChampionPageSection.BUILDS,
  ChampionPageSection.MAYHEM_BUILDS,
  ChampionPageSection.ARAM_BUILDS,
  ChampionPageSection.ARENA_BUILDS,
  ChampionPageSection.RUNES,
  ChampionPageSection.COUNTERS,
  ChampionPageSection.GUIDE,
  ChampionPageSection.COMBOS,
];

/** The query keys that the champion page keeps. */
// @unused
export const ChampionPageWhitelistedQueryParams = [
  'rank',
  'region',
  'patch',
  'queue',
  'buildID',
  'runesBuildID',
  'augmentRarity',
  'difficulty',
  'featured',
  'matchup',
  'wp',
  'cs_key',
  'cs_dir',
  's',
  'matchupsRole',
  'matchupsPatch',
  'mts_key',
  'mts_dir',
] as const;

/**
 * Keys and values are not interchangeable: `MATCHES_COUNT` stands for `matches`. Compare with the
 * constant, not with a key's name.
 */
export const ChampionCountersListTableColumns = {
  CHAMPION: 'champion',
  WIN_RATE: 'winRate',
  MATCHES_COUNT: 'matches',
} as const;
export type ChampionCountersListTableColumns = EnumValue<typeof ChampionCountersListTableColumns>;

/**
 * `winRate` is the same string as in the counters table, so the value alone does not tell which
 * table a column belongs to.
 */
export const RunesOptionsTableColumns = {
  WIN_RATE: 'winRate',
  PICK_RATE: 'pickRate',
} as const;
export type RunesOptionsTableColumns = EnumValue<typeof RunesOptionsTableColumns>;

/** A segment of the page's path. */
export const ProfilePageSection = {
  Overview: 'overview',
  Champions: 'champions',
  ChampionPool: 'champion-pool',
  MatchupPool: 'matchup-pool',
  LpGains: 'lp-gains',
} as const;
export type ProfilePageSection = EnumValue<typeof ProfilePageSection>;

/** How far a team member's card has loaded. */
export const SummonerInfoLoadingStatus = {
  Loading: 0,
  Loaded: 1,
  PickingChampion: 2,
} as const;
/**
 * `Loading` is 0 and therefore falsy. Compare with `===`, since a truthiness test would take a
 * loading card for one without a status.
 */
export type SummonerInfoLoadingStatus = EnumValue<typeof SummonerInfoLoadingStatus>;

export const MatchInfoBlockTeamKind = {
  ALLIES: 'ALLIES',
  ENEMIES: 'ENEMIES',
  UNKNOWN: 'UNKNOWN',
} as const;
export type MatchInfoBlockTeamKind = EnumValue<typeof MatchInfoBlockTeamKind>;

export const RecommendationsBlockPlayerBanKind = {
  GAME: 'GAME',
  PERFORMANCE: 'PERFORMANCE',
  ROLE: 'ROLE',
  UNKNOWN: 'UNKNOWN',
} as const;
/**
 * `PERFORMANCE` and `UNKNOWN` are also kinds of pick, with the same strings. Code that handles
 * bans and picks together has to carry along which of the two it holds.
 */
export type RecommendationsBlockPlayerBanKind = EnumValue<typeof RecommendationsBlockPlayerBanKind>;

export const RecommendationsBlockPlayerPickKind = {
  META: 'META',
  PERFORMANCE: 'PERFORMANCE',
  POCKET: 'POCKET',
  UNKNOWN: 'UNKNOWN',
} as const;
export type RecommendationsBlockPlayerPickKind = EnumValue<typeof RecommendationsBlockPlayerPickKind>;

/**
 * Each key equals its value, so a value can also index the object. Keep the two alike when adding
 * a block.
 */
export const UserSettingsPregameBlock = {
  BanRecommendation: 'BanRecommendation',
  BannedChampions: 'BannedChampions',
  ChampionPowerSpikes: 'ChampionPowerSpikes',
  ComboTradingAtLane: 'ComboTradingAtLane',
  CurrentSessionStatistics: 'CurrentSessionStatistics',
  DamageTypeDistribution: 'DamageTypeDistribution',
  GankOpportunities: 'GankOpportunities',
  GoDeeperWithOpponentInsights: 'GoDeeperWithOpponentInsights',
  HowToStart: 'HowToStart',
  IncomeOverview: 'IncomeOverview',
  ItemsRecommendation: 'ItemsRecommendation',
  KeySummonerInsights: 'KeySummonerInsights',
  MoreFeaturesInDesktopVersion: 'MoreFeaturesInDesktopVersion',
  MyChampions: 'MyChampions',
  NewChampionToTry: 'NewChampionToTry',
  PersonalAchievements: 'PersonalAchievements',
  PickRecommendation: 'PickRecommendation',
  PicksAndBansRecommendations: 'PicksAndBansRecommendations',
  PlayingAgainst: 'PlayingAgainst',
  RunesAndItemsAutoImport: 'RunesAndItemsAutoImport',
  RunesRecommendation: 'RunesRecommendation',
  SkillOrder: 'SkillOrder',
  SkillToFocus: 'SkillToFocus',
  SpellsRecommendation: 'SpellsRecommendation',
  TeamDamageDealtTaken: 'TeamDamageDealtTaken',
  TeamKpiMetrics: 'TeamKpiMetrics',
  TeamPowerSpikes: 'TeamPowerSpikes',
  TierListHighlights: 'TierListHighlights',
  WardsOverview: 'WardsOverview',
} as const;
export type UserSettingsPregameBlock = EnumValue<typeof UserSettingsPregameBlock>;

/**
 * Every status is a non-empty string and so truthy, `Error` and `NoData` included. Only a
 * comparison with `Ok` tells success.
 */
export const PregameStatusBlock = {
  Error: 'Error',
  Invalid: 'Invalid',
  NoData: 'NoData',
  Ok: 'Ok',
} as const;
export type PregameStatusBlock = EnumValue<typeof PregameStatusBlock>;
