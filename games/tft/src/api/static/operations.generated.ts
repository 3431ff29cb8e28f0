// Made from the .graphql files of this folder by `npm run graphql`. Edit those, not this one.

import type { GqlDocument } from '@corvantile/corv-shared/desktop/api/gql-document';

/** Internal type. DO NOT USE DIRECTLY. */
type Exact<T extends { [key: string]: unknown }> = { [K in keyof T]: T[K] };
/** Internal type. DO NOT USE DIRECTLY. */
export type Incremental<T> = T | { [P in keyof T]?: P extends ' $fragmentName' | '__typename' ? T[P] : never };
/**
 * A fragment's name stands for two things here: as a type it is the shape of the answer, as a
 * value it is the GraphQL text further down. Both must list the same fields, and the compiler
 * can't compare them. Even `value` comes as a string, so it needs parsing before any arithmetic.
 */
export type ChampionAbilityStatsFragment = { name: string | null, value: string | null };

/**
 * `stats` may be null as a whole, but its entries are not, so a reader checks the list once and
 * then just the fields of each entry.
 */
export type TftChampionAbilityFragment = { id: number | null, slug: string | null, icon: string | null, name: string | null, description: string | null, stats: Array<ChampionAbilityStatsFragment> | null };

/**
 * Related content comes as lists of `id` and `flatData` with a few fields each. A synergy here has
 * only `slug` and `gameSet`, for instance; names and bonuses are in the query's `synergies` list.
 * `tier`, `health`, `damage`, `dps` and `mana` are lists as well, so a reader must pick an entry
 * and allow for null or an empty list.
 */
export type TftStaticChampionFragment = { id: number | null, riotapi: string | null, slug: string | null, name: string | null, cost: number | null, gameSet: string | null, headlinerEffect: string | null, headlinerTier: string | null, isHidden: boolean | null, hiddenFromDB: boolean | null, hiddenFromBuilder: boolean | null, riotCompositionId: string | null, isUnlockable: boolean | null, unlockCondition: string | null, unlockLevel: number | null, armor: number | null, magicResist: number | null, attackSpeed: number | null, attackRange: number | null, synergies: Array<{ id: string, flatData: { slug: string | null, gameSet: string | null } }> | null, anomalies: Array<{ id: string, flatData: { slug: string | null, name: string | null, description: string | null } }> | null, powerUps: Array<{ id: string, flatData: { slug: string | null, name: string | null, description: string | null, gameSet: string | null } }> | null, synergiesBoost: Array<{ count: number | null, synergy: Array<{ id: string, flatData: { slug: string | null, gameSet: string | null } }> | null }> | null, abilities: Array<{ id: string, flatData: { id: number | null, name: string | null, description: string | null, icon: string | null, slug: string | null } }> | null, summonedUnits: Array<{ count: number | null, unit: Array<{ id: string, flatData: { slug: string | null } }> | null }> | null, recommendedItems: Array<{ id: string, flatData: { id: number | null, gameSet: string | null, slug: string | null } }> | null, tier: Array<{ early: string | null, late: string | null, middle: string | null, overall: string | null }> | null, health: Array<{ level1: number | null, level2: number | null, level3: number | null }> | null, damage: Array<{ level1: number | null, level2: number | null, level3: number | null }> | null, dps: Array<{ level1: number | null, level2: number | null, level3: number | null }> | null, mana: Array<{ startValue: number | null, maxValue: number | null }> | null };

/**
 * Needed beside the champion's own `summonedUnits`, which give a unit's slug but not its name.
 */
export type ChampionSummonedUnitsFragment = { id: number | null, slug: string | null, name: string | null };

export type SynergyBonusFragment = { needed: number | null, effect: string | null, color: string | null };

/**
 * `unit` is a nullable list, so `count` can be present with no unit to go with it.
 */
export type SynergySummonedUnitFragment = { needed: number | null, count: number | null, unit: Array<{ id: string, flatData: { id: number | null, slug: string | null, name: string | null } }> | null };

/**
 * No `gameSet` is selected here, so an entry doesn't tell which set it belongs to. That rests on
 * the filter the query was sent with; whoever keeps the lists of two sets has to note the set
 * beside them.
 */
export type SynergyFragment = { slug: string | null, name: string | null, type: string | null, description: string | null, canBeChosen: boolean | null, bonuses: Array<SynergyBonusFragment> | null, summonedUnits: Array<SynergySummonedUnitFragment> | null };

export type TftGameItemCategoryFragment = { slug: string | null, name: string | null };

/**
 * `buildsFrom` and `buildsBy` point to other items by id, slug and set. The query brings items in
 * two pages, so a referenced item may be in the other page; join both before looking one up.
 * `category` gives a slug without the name, which `gameItemsCategories` has.
 */
export type TftGameItemFragment = { id: number | null, slug: string | null, gameSet: string | null, name: string | null, tier: string | null, description: string | null, isHidden: boolean | null, riotapiV2: string | null, synergyBonus: Array<{ id: string, flatData: { slug: string | null, gameSet: string | null } }> | null, bonusStats: Array<{ slug: string | null, name: string | null, value: string | null }> | null, buildsFrom: Array<{ id: string, flatData: { id: number | null, slug: string | null, gameSet: string | null } }> | null, buildsBy: Array<{ id: string, flatData: { id: number | null, slug: string | null, gameSet: string | null } }> | null, category: Array<{ id: string, flatData: { slug: string | null } }> | null };

/**
 * `tier` and `performanceTier` come from different server fields, so one can't stand in for the
 * other. `types` holds plain strings, not entries with `flatData`.
 */
export type HextechAugmentsFragment = { gameSet: string | null, hextechBonus: string | null, name: string | null, slug: string | null, tier: string | null, imageSlug: string | null, isHidden: boolean | null, isBuildAround: boolean | null, riotapi: string | null, performanceTier: string | null, types: Array<string> | null };

export type GameStageStepFragment = { index: number | null, icon: string | null };

/**
 * `stepsCount` is a field of its own, not the length of `steps`. It may be there while `steps` is
 * null, so it is no safe bound for indexing the list.
 */
export type GameStageFragment = { index: number | null, name: string | null, title: string | null, stepsCount: number | null, bgImage: string | null, steps: Array<GameStageStepFragment> | null };

export type TeamCompTagsFragment = { description: string | null, isAllowedInPublicComps: boolean | null, label: string | null, slug: string | null, levelling: Array<{ level: number | null, description: string | null, highlighted: boolean | null, preserveMoney: number | null, stage: string | null }> | null };

export type TeamCompDifficultyFragment = { isAllowedInPublicComps: boolean | null, color: string | null, name: string | null, slug: string | null, description: string | null };

export type TftBadgeStaticFragment = { slug: string | null, title: string | null, type: string | null, priority: number | null, category: string | null, description: string | null };

/**
 * Both queries ask for patches in this shape, so a field dropped here goes missing from both
 * results. `releaseDate` is an unparsed string.
 */
export type TftPatchFragment = { patch: string | null, patchRiotApi: string | null, releaseDate: string | null, set: string | null };

export type TftOverlayCommonDataQueryVariables = Exact<{
  /**
   * Goes unchanged into the `filter` argument of eight query fields over six content types, so one
   * expression has to be valid for all of them. The query declares it as `String!`, so null is
   * refused.
   */
  filterBySet: string;
}>;


/**
 * The keys are the aliases in the query text below. Each list can be null on its own, so one
 * missing list says nothing of the others. `gameItems1` with `gameItems2`, and `hextechAugments1`
 * with `hextechAugments2`, are consecutive pages: of 250 matching items the first holds 200 and
 * the second 50.
 */
export type TftOverlayCommonDataQuery = { appSettings: Array<{ flatData: { minDesktopVersion: string | null, overlayGameSet: string | null, disableTiersForSets: Array<string> | null } }> | null, champions: Array<{ flatData: TftStaticChampionFragment }> | null, championsSummonedUnits: Array<{ flatData: ChampionSummonedUnitsFragment }> | null, championsAbilities: Array<{ flatData: TftChampionAbilityFragment }> | null, gameItems1: Array<{ flatData: TftGameItemFragment }> | null, gameItems2: Array<{ flatData: TftGameItemFragment }> | null, gameItemsCategories: Array<{ flatData: TftGameItemCategoryFragment }> | null, gameStages: Array<{ flatData: GameStageFragment }> | null, synergies: Array<{ flatData: SynergyFragment }> | null, hextechAugments1: Array<{ flatData: HextechAugmentsFragment }> | null, hextechAugments2: Array<{ flatData: HextechAugmentsFragment }> | null, badges: Array<{ flatData: TftBadgeStaticFragment }> | null, teamCompositionDifficulty: Array<{ flatData: TeamCompDifficultyFragment }> | null, teamCompositionTags: Array<{ flatData: TeamCompTagsFragment }> | null, patchesList: Array<{ flatData: TftPatchFragment }> | null };

/**
 * An index signature of `never` leaves no property that could be given a value, so `{}` is the
 * literal that fits.
 */
export type TftOverlayGameSetMappingQueryVariables = Exact<{ [key: string]: never; }>;


/**
 * With no variables to fill, this can be asked for before the set is known, unlike the common
 * data. The mapping sits in a nullable list inside the nullable `appSettings` list, so both need a
 * check on the way to a `minGameVersion`.
 */
export type TftOverlayGameSetMappingQuery = { appSettings: Array<{ flatData: { gameSetsMapping: Array<{ gameSet: string | null, minGameVersion: string | null }> | null } }> | null, gameSetOverrides: Array<{ flatData: { set: string | null, id: number | null } }> | null, patchesList: Array<{ flatData: TftPatchFragment }> | null };

export const ChampionAbilityStatsFragment = "fragment ChampionAbilityStatsFragment on ChampionAbilitiesV1statsChildDto{name value}";

/**
 * Spreads `ChampionAbilityStatsFragment` by name only. A document that uses this text must append
 * that one too, or GraphQL rejects it for an unknown fragment.
 */
export const TftChampionAbilityFragment = "fragment TftChampionAbilityFragment on ChampionAbilitiesV1DataFlatDto{id slug icon name description stats{...ChampionAbilityStatsFragment}}";

/**
 * Spells out its nested selections instead of spreading fragments, so it can be appended alone.
 * The field order differs from the type's, which does no harm, since results are read by name.
 */
export const TftStaticChampionFragment = "fragment TftStaticChampionFragment on ChampionsV1DataFlatDto{id riotapi slug name cost gameSet headlinerEffect headlinerTier isHidden hiddenFromDB hiddenFromBuilder riotCompositionId synergies{id flatData{slug gameSet}}anomalies{flatData{slug name description}id}powerUps{id flatData{slug name description gameSet}}isUnlockable unlockCondition unlockLevel synergiesBoost{count synergy{id flatData{slug gameSet}}}abilities{id flatData{id name description icon slug}}summonedUnits{count unit{id flatData{slug}}}recommendedItems{id flatData{id gameSet slug}}tier{early late middle overall}armor magicResist attackSpeed attackRange health{level1 level2 level3}damage{level1 level2 level3}dps{level1 level2 level3}mana{startValue maxValue}}";

export const ChampionSummonedUnitsFragment = "fragment ChampionSummonedUnitsFragment on ChampionsSummonedUnitsV1DataFlatDto{id slug name}";

export const SynergyBonusFragment = "fragment SynergyBonusFragment on SynergiesV1bonusesChildDto{needed effect color}";

export const SynergySummonedUnitFragment = "fragment SynergySummonedUnitFragment on SynergiesV1summonedUnitsChildDto{unit{id flatData{id slug name}}needed count}";

/**
 * Depends on two further fragments, for the bonuses and the summoned units, and both must be in
 * the same document.
 */
export const SynergyFragment = "fragment SynergyFragment on SynergiesV1DataFlatDto{slug name type description bonuses{...SynergyBonusFragment}summonedUnits{...SynergySummonedUnitFragment}canBeChosen}";

export const TftGameItemCategoryFragment = "fragment TftGameItemCategoryFragment on GameItemCategoryV1DataFlatDto{slug name}";

export const TftGameItemFragment = "fragment TftGameItemFragment on GameItemsV1DataFlatDto{id slug gameSet name tier description isHidden riotapiV2 synergyBonus{id flatData{slug gameSet}}bonusStats{slug name value}buildsFrom{id flatData{id slug gameSet}}buildsBy{id flatData{id slug gameSet}}category{id flatData{slug}}}";

/**
 * `performanceTier:statsTier` asks for `statsTier` and returns it as `performanceTier`;
 * `types:type` works the same way. Without the aliases the values would arrive under keys that the
 * type doesn't have, and reads would give undefined.
 */
export const HextechAugmentsFragment = "fragment HextechAugmentsFragment on HextechAugmentsDataFlatDto{gameSet hextechBonus name slug tier imageSlug isHidden isBuildAround riotapi performanceTier:statsTier types:type}";

export const GameStageStepFragment = "fragment GameStageStepFragment on GameStagesV1stepsChildDto{index icon}";

/**
 * Needs `GameStageStepFragment` in the same document for its `steps`.
 */
export const GameStageFragment = "fragment GameStageFragment on GameStagesV1DataFlatDto{index name title stepsCount bgImage steps{...GameStageStepFragment}}";

export const TeamCompTagsFragment = "fragment TeamCompTagsFragment on TeamCompTagsV1DataFlatDto{description isAllowedInPublicComps label slug levelling{level description highlighted preserveMoney stage}}";

export const TeamCompDifficultyFragment = "fragment TeamCompDifficultyFragment on TeamCompDifficultyV1DataFlatDto{isAllowedInPublicComps color name slug description}";

export const TftBadgeStaticFragment = "fragment TftBadgeStaticFragment on BadgesV1DataFlatDto{slug title type priority category description}";

export const TftPatchFragment = "fragment TftPatchFragment on PatchesDataFlatDto{patch patchRiotApi releaseDate set}";

/**
 * The query is followed by each of the sixteen fragments once. GraphQL wants every spread fragment
 * defined, every definition used and no name defined twice, so the four nested ones are added here
 * and not inside their parents' texts. No separator is needed, as a closing brace ends each part.
 * The string is built when the module loads, so the fragment constants must stand above it. Items
 * and augments come by `top:200` and then `skip:200 top:200`: a 401st match would not come back,
 * nor a 201st champion.
 */
export const TftOverlayCommonDataQueryGql: GqlDocument<TftOverlayCommonDataQuery, TftOverlayCommonDataQueryVariables> = "query TftOverlayCommonDataQuery($filterBySet:String!){appSettings:queryAppSettingsV1Contents{flatData{minDesktopVersion overlayGameSet disableTiersForSets}}champions:queryChampionsV1Contents(filter:$filterBySet top:200){flatData{...TftStaticChampionFragment}}championsSummonedUnits:queryChampionsSummonedUnitsV1Contents{flatData{...ChampionSummonedUnitsFragment}}championsAbilities:queryChampionAbilitiesV1Contents(filter:$filterBySet top:200){flatData{...TftChampionAbilityFragment}}gameItems1:queryGameItemsV1Contents(filter:$filterBySet top:200){flatData{...TftGameItemFragment}}gameItems2:queryGameItemsV1Contents(filter:$filterBySet skip:200 top:200){flatData{...TftGameItemFragment}}gameItemsCategories:queryGameItemCategoryV1Contents{flatData{...TftGameItemCategoryFragment}}gameStages:queryGameStagesV1Contents(filter:$filterBySet top:200){flatData{...GameStageFragment}}synergies:querySynergiesV1Contents(filter:$filterBySet top:200){flatData{...SynergyFragment}}hextechAugments1:queryHextechAugmentsContents(filter:$filterBySet top:200){flatData{...HextechAugmentsFragment}}hextechAugments2:queryHextechAugmentsContents(filter:$filterBySet skip:200 top:200){flatData{...HextechAugmentsFragment}}badges:queryBadgesV1Contents{flatData{...TftBadgeStaticFragment}}teamCompositionDifficulty:queryTeamCompDifficultyV1Contents{flatData{...TeamCompDifficultyFragment}}teamCompositionTags:queryTeamCompTagsV1Contents{flatData{...TeamCompTagsFragment}}patchesList:queryPatchesContents(top:100){flatData{...TftPatchFragment}}}" + ChampionAbilityStatsFragment + TftChampionAbilityFragment + TftStaticChampionFragment + ChampionSummonedUnitsFragment + SynergyBonusFragment + SynergySummonedUnitFragment + SynergyFragment + TftGameItemCategoryFragment + TftGameItemFragment + HextechAugmentsFragment + GameStageStepFragment + GameStageFragment + TeamCompTagsFragment + TeamCompDifficultyFragment + TftBadgeStaticFragment + TftPatchFragment;

/**
 * Appends the patch fragment alone, because GraphQL also rejects a definition that the query
 * doesn't use. `patchesList` asks for at most 100 patches and names no order, so a reader
 * shouldn't count on one.
 */
export const TftOverlayGameSetMappingQueryGql: GqlDocument<TftOverlayGameSetMappingQuery, TftOverlayGameSetMappingQueryVariables> = "query TftOverlayGameSetMappingQuery{appSettings:queryAppSettingsV1Contents{flatData{gameSetsMapping{gameSet minGameVersion}}}gameSetOverrides:queryGameSetOverridesV1Contents{flatData{set id}}patchesList:queryPatchesContents(top:100){flatData{...TftPatchFragment}}}" + TftPatchFragment;
