import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';

export const ChampionStandardAbilityKey = {
  Q: 'Q',
  W: 'W',
  E: 'E',
  R: 'R',
} as const;
export type ChampionStandardAbilityKey = EnumValue<typeof ChampionStandardAbilityKey>;

/** What a step of a combo may hold: abilities, attacks (`AA`, empowered `EAA`), spells and active items. */
export const ChampionComboSequence = {
  Q: 'Q',
  W: 'W',
  E: 'E',
  R: 'R',
  EAA: 'EAA',
  AA: 'AA',
  Ignite: 'Ignite',
  Flash: 'Flash',
  Predator: 'Predator',
  Zhonyas: 'Zhonyas',
  Tiamat: 'Tiamat',
  Titanic: 'Titanic',
  TwinShadows: 'TwinShadows',
  Protobelt: 'Protobelt',
  Bork: 'Bork',
  Ward: 'Ward',
  Gunblade: 'Gunblade',
  GargoylesStoneplate: 'GargoylesStoneplate',
  RighteousGlory: 'RighteousGlory',
  B: 'B',
  Recall: 'Recall',
} as const;
export type ChampionComboSequence = EnumValue<typeof ChampionComboSequence>;

/** The type of a build that editors wrote, beside the `LolChampionBuildType`s that come from statistics. */
export const LolChampionPBEBuildType = {
  PBE: 'PBE build',
} as const;
export type LolChampionPBEBuildType = EnumValue<typeof LolChampionPBEBuildType>;

/** How many games a build needs before its figures are trusted. */
export const ChampionBuildMinimumGameCountThreshold = {
  RECOMMENDED: 500,
  MATCHUP_SPECIFIC: 100,
  PBE: 100,
  PRO_PLAYERS: 20,
} as const;

/** Unlike the backend's `GameMode`, Nexus Blitz has no underscore here. */
export const LolGameMode = {
  ARENA: 'ARENA',
  NEXUS_BLITZ: 'NEXUSBLITZ',
  ARAM: 'ARAM',
  SUMMONER_RIFT: 'SUMMONER_RIFT',
} as const;
export type LolGameMode = EnumValue<typeof LolGameMode>;

export const LolGameStage = {
  EARLY: 'early',
  MID: 'mid',
  LATE: 'late',
} as const;
export type LolGameStage = EnumValue<typeof LolGameStage>;

/** The slugs of the stat shards: the last three choices of a rune page. */
export const Perk = {
  AdaptiveForce: 'AdaptiveForce',
  Armor: 'Armor',
  AttackSpeed: 'AttackSpeed',
  CooldownReduction: 'CooldownReduction',
  Health: 'Health',
  MagicResist: 'MagicResist',
  MoveSpeed: 'MoveSpeed',
  HealthScaling: 'Health Scaling',
  StatModsMovementSpeed: 'StatModsMovementSpeed',
} as const;
export type Perk = EnumValue<typeof Perk>;
