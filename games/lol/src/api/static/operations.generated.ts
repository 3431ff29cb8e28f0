// Made from the .graphql files of this folder by `npm run graphql`. Edit those, not this one.

import type { GqlDocument } from '@corvantile/corv-shared/desktop/api/gql-document';

/** Internal type. DO NOT USE DIRECTLY. */
type Exact<T extends { [key: string]: unknown }> = { [K in keyof T]: T[K] };
/** Internal type. DO NOT USE DIRECTLY. */
export type Incremental<T> = T | { [P in keyof T]?: P extends ' $fragmentName' | '__typename' ? T[P] : never };
/**
 * The string goes unchanged into the filter argument of the server query. The caller therefore
 * supplies a whole filter expression, not a bare slug.
 */
export type LolChampionAbilityBySlugVariables = Exact<{
  filter: string;
}>;


/**
 * The reply is a list even when one ability is wanted. Handle null and an empty list before
 * reading items[0].flatData.
 */
export type LolChampionAbilityBySlug = { items: Array<{ flatData: LolChampionAbilityFragment }> | null };

/**
 * The type describes the reply after aliasing, so riotDesc and corvDesc exist here although the
 * server fields have other names. The fragment text of the same name further down does the
 * renaming.
 */
export type LolChampionAbilityFragment = { activationKey: string | null, name: string | null, slug: string | null, riotDesc: string | null, corvDesc: string | null, stats: Array<ChampionAbilityStatFragment> | null, customStats: Array<ChampionAbilityCustomStatFragment> | null };

export type ChampionAbilityCommonFragment = { slug: string | null, name: string | null, activationKey: string | null };

export type ChampionAbilityStatFragment = { slug: string | null, value: string | null };

export type ChampionAbilityCustomStatFragment = { slug: string | null, value: string | null };

/**
 * One collection split over three lists, each of which can be null on its own. To get the full
 * set, join them in order and treat a null chunk as empty.
 */
export type LcArenaAugmentsFragment = { firstAugmentsChunk: Array<{ flatData: { riotId: number | null, rarity: string | null, name: string | null, description: string | null } }> | null, secondAugmentsChunk: Array<{ flatData: { riotId: number | null, rarity: string | null, name: string | null, description: string | null } }> | null, thirdAugmentsChunk: Array<{ flatData: { riotId: number | null, rarity: string | null, name: string | null, description: string | null } }> | null };

/**
 * An index signature of never means the operation takes no variables; any named key with a value
 * is a type error.
 */
export type LolTierListMayhemStaticQueryVariables = Exact<{ [key: string]: never; }>;


/**
 * AramAugmentFields is spread on the entry itself and not inside flatData, which is why the chunks
 * hold it directly, without the { flatData: ... } wrapper used by most lists here.
 */
export type LolTierListMayhemStaticQuery = { aramAugmentsChunk1: Array<AramAugmentFields> | null, aramAugmentsChunk2: Array<AramAugmentFields> | null };

/**
 * id and lastModified belong to the content entry, while the augment's own values sit one level
 * down in flatData. Both outer strings are non-null, unlike the inner fields.
 */
export type AramAugmentFields = { lastModified: string, id: string, flatData: { riotId: number | null, name: string | null, description: string | null, tier: string | null, rarity: string | null, topChampions: Array<string> | null, isAbilityAugment: boolean | null } };

/**
 * The filter may be omitted. The document still asks for one entry, so without a filter the reply
 * holds at most one record that the caller did not choose.
 */
export type LolChampionMayhemAugmentsStaticQueryVariables = Exact<{
  championFilter?: string | null | undefined;
}>;


/**
 * Because the document asks for top:1, the list has at most one element. The augments of that
 * element are nested under flatData and can be null separately from the list.
 */
export type LolChampionMayhemAugmentsStaticQuery = { championMayhemAugments: Array<{ id: string, flatData: { championSlug: string | null, augments: Array<{ ranking: Array<string> | null, augmentRiotId: number | null }> | null } }> | null };

/**
 * Linked content such as type, difficulty and abilities arrives as a nullable list of { flatData }
 * wrappers, even where the name is singular. The first type's slug is therefore
 * type?.[0]?.flatData.slug. In contrast, powerSpikes and socialCommunities are plain child objects
 * without a wrapper.
 */
export type ChampionDataFragment = { riotId: number | null, damage: number | null, slug: string | null, name: string | null, title: string | null, lore: string | null, tags: Array<string> | null, difficultyLevel: number | null, damageType: number | null, playStyle: number | null, preMobility: number | null, preToughness: number | null, preControl: number | null, preDamage: number | null, postMobility: number | null, postToughness: number | null, postControl: number | null, postDamage: number | null, type: Array<{ flatData: ChampionTypeFragment }> | null, abilities: Array<{ flatData: LolChampionAbilityFragment }> | null, difficulty: Array<{ flatData: ChampionDifficultyFragment }> | null, customDifficulty: Array<{ flatData: ChampionDifficultyFragment }> | null, powerSpikes: Array<{ early: number | null, late: number | null, mid: number | null }> | null, moderators: Array<{ flatData: ModeratorFragment }> | null, socialCommunities: Array<{ slug: string | null, url: string | null }> | null };

/**
 * A lighter champion shape than ChampionDataFragment. Its abilities carry only slug, name and
 * activationKey, so ability descriptions and stats cannot be read from it.
 */
export type ChampionCommonFragment = { slug: string | null, riotId: number | null, name: string | null, title: string | null, isInFreeRotation: boolean | null, abilities: Array<{ flatData: ChampionAbilityCommonFragment }> | null, type: Array<{ flatData: { slug: string | null, name: string | null } }> | null, difficulty: Array<{ flatData: ChampionDifficultyFragment }> | null, customDifficulty: Array<{ flatData: ChampionDifficultyFragment }> | null };

/**
 * Same fields as ChampionCommonFragment except that abilities is absent, so a value of this type
 * cannot stand in where abilities are read.
 */
export type LolChampionCommonFragment = { slug: string | null, riotId: number | null, name: string | null, title: string | null, isInFreeRotation: boolean | null, type: Array<{ flatData: LolChampionTypeFragment }> | null, difficulty: Array<{ flatData: LolChampionDifficultyFragment }> | null, customDifficulty: Array<{ flatData: LolChampionDifficultyFragment }> | null };

export type ChampionTypeFragment = { slug: string | null, name: string | null };

export type LolChampionTypeFragment = { slug: string | null, name: string | null };

export type ChampionDifficultyFragment = { slug: string | null, name: string | null, color: string | null, level: number | null };

export type LolChampionDifficultyFragment = { slug: string | null, name: string | null, color: string | null, level: number | null };

export type ModeratorFragment = { summonerName: string | null, region: string | null, rank: string | null, division: string | null, icon: string | null, shortBio: string | null, links: Array<{ slug: string | null, link: string | null }> | null };

/**
 * buildDataFilter is required, whereas withStaticData can be left out, in which case the
 * document's default of false applies and only the builds are fetched.
 */
export type LcChampionCustomBuildsVariables = Exact<{
  buildDataFilter: string;
  withStaticData?: boolean | null | undefined;
}>;


/**
 * The builds are always requested, but the second half is optional because it hangs on
 * withStaticData. An undefined key means the data was not asked for; null means it was asked for
 * and came back empty-handed. Code that reads firstItemsChunk must cope with both.
 */
export type LcChampionCustomBuilds = LcCustomChampionsBuildFragment & { summonerSpells?: Array<{ flatData: SummonerSpellCommonFragment }> | null, perks?: Array<{ flatData: { riotId: number | null, name: string | null, slug: string | null, matchResultStatsLabels: Array<string> | null } }> | null, firstItemsChunk?: Array<{ flatData: LcItemFragment }> | null, secondItemsChunk?: Array<{ flatData: LcItemFragment }> | null, thirdItemsChunk?: Array<{ flatData: LcItemFragment }> | null, fourthItemsChunk?: Array<{ flatData: LcItemFragment }> | null, fifthItemsChunk?: Array<{ flatData: LcItemFragment }> | null };

export type LcCustomChampionsBuildFragment = { championBuilds: Array<{ flatData: LolChampionCustomBuildFragment }> | null };

/**
 * Spells and items are given as bare riotId references, so names and costs have to be looked up
 * elsewhere, for instance in the static half of LcChampionCustomBuilds. The outer items list holds
 * groups with a type and timeToTarget, and the inner items list holds the members of a group. IDs
 * contains strings while riotId is a number, so a strict comparison of the two needs a conversion
 * first.
 */
export type LolChampionCustomBuildFragment = { slug: string | null, champion: string | null, role: string | null, name: string | null, patch: string | null, skillOrder: Array<string> | null, spells: Array<{ flatData: { riotId: number | null } }> | null, perks: Array<{ style: string | null, subStyle: string | null, IDs: Array<string> | null }> | null, items: Array<{ type: string | null, timeToTarget: number | null, items: Array<{ flatData: { riotId: number | null } }> | null }> | null };

export type LcStaticDataFragment = { summonerSpells: Array<{ flatData: SummonerSpellCommonFragment }> | null, perks: Array<{ flatData: { riotId: number | null, name: string | null, slug: string | null, matchResultStatsLabels: Array<string> | null } }> | null, firstItemsChunk: Array<{ flatData: LcItemFragment }> | null, secondItemsChunk: Array<{ flatData: LcItemFragment }> | null, thirdItemsChunk: Array<{ flatData: LcItemFragment }> | null, fourthItemsChunk: Array<{ flatData: LcItemFragment }> | null, fifthItemsChunk: Array<{ flatData: LcItemFragment }> | null };

/**
 * gamePlanFilter is mandatory even when withGamePlan is false, because the document declares it as
 * String!. A caller that skips the game plan still has to send some string.
 */
export type LcObsSummonerChampionStaticDataVariables = Exact<{
  championCombosFilter: string;
  gamePlanFilter: string;
  withGamePlan: boolean;
}>;


/**
 * gamePlan is missing from the reply when withGamePlan is false and may be null when it is true,
 * whereas the combos key is present in both cases.
 */
export type LcObsSummonerChampionStaticData = { combos: Array<{ flatData: ChampionComboFragment }> | null, gamePlan?: Array<{ flatData: LcChampionGuideFragment }> | null };

/**
 * Both filters are optional and independent, but the document has no switch for either half:
 * leaving one out removes the filter, not the query.
 */
export type LcPlayerStaticDataVariables = Exact<{
  championsMatchupsFilter?: string | null | undefined;
  championWinLaneAdvicesFilter?: string | null | undefined;
}>;


/**
 * The two lists answer two separate filters, so one can be null or empty while the other has
 * entries. Their order gives no pairing between them.
 */
export type LcPlayerStaticData = { matchups: Array<{ flatData: ChampionsMatchupsFragment }> | null, championWinLaneAdvices: Array<{ flatData: ChampionWinLaneAdvicesFragment }> | null };

export type LolInGameOverlayChampionCombosVariables = Exact<{
  comboFilter: string;
}>;


export type LolInGameOverlayChampionCombos = { combos: Array<{ flatData: ChampionComboFragment }> | null };

/**
 * sequence is a list of steps, each with its own nullable list of strings, so a flat list of
 * inputs needs both levels unwrapped.
 */
export type ChampionComboFragment = { slug: string | null, championSlug: string | null, executionText: string | null, notes: string | null, shortDescription: string | null, tags: Array<string> | null, thumbnailId: string | null, videoUrl: string | null, difficulty: Array<{ flatData: ChampionComboDifficultyFragment }> | null, sequence: Array<{ items: Array<string> | null }> | null };

/**
 * Carries index where ChampionDifficultyFragment carries level, so the two difficulty shapes are
 * not interchangeable.
 */
export type ChampionComboDifficultyFragment = { slug: string | null, name: string | null, index: number | null, color: string | null };

export type ChampionsMatchupsFragment = { enemyChampion: string | null, enemyRole: string | null, playerChampion: string | null, role: string | null, matchupTips: string | null };

/**
 * roles is a list, so one record can serve several roles; test for membership instead of equality.
 * The advice strings are wrapped as { text }.
 */
export type ChampionWinLaneAdvicesFragment = { championSlug: string | null, roles: Array<string> | null, advices: Array<{ text: string | null }> | null };

/**
 * gameStages entries are child objects read directly, without a flatData step, unlike linked
 * content elsewhere in these types.
 */
export type LcChampionGuideFragment = { role: string | null, strengths: Array<string> | null, weaknesses: Array<string> | null, howToPlayVideo: string | null, gameStages: Array<LcChampionGuideGameStagesFragment> | null };

/**
 * gamePlan and powerSpikeDescription are lists of strings, but powerSpike is a single string.
 * Mixing them up still compiles in places that accept both, such as a length check.
 */
export type LcChampionGuideGameStagesFragment = { gamePlan: Array<string> | null, gameStage: string | null, powerSpike: string | null, powerSpikeDescription: Array<string> | null };

/**
 * championRoles is a list here, while LcChampionGuideFragment has a single role. The timestamps
 * have time as a string, so any arithmetic on it needs parsing first.
 */
export type LcChampionExpertGuideFragment = { championSlug: string | null, championRoles: Array<string> | null, videoUrl: string | null, placeholderImage: string | null, difficulty: Array<{ flatData: { slug: string | null, name: string | null, index: number | null, color: string | null } }> | null, expertVideoGuideTimestamps: Array<{ name: string | null, time: string | null }> | null };

export type LolGameItemsVariables = Exact<{ [key: string]: never; }>;


/**
 * Five lists that together make up one item collection. Join them before searching by riotId,
 * since an item may sit in any chunk, and take a null chunk as empty.
 */
export type LolGameItems = { itemsChunk1: Array<{ flatData: LolGameItemTooltipFragment }> | null, itemsChunk2: Array<{ flatData: LolGameItemTooltipFragment }> | null, itemsChunk3: Array<{ flatData: LolGameItemTooltipFragment }> | null, itemsChunk4: Array<{ flatData: LolGameItemTooltipFragment }> | null, itemsChunk5: Array<{ flatData: LolGameItemTooltipFragment }> | null };

/**
 * appSettings is a list too, although it is fetched without paging arguments, so its settings are
 * reached through an entry's flatData. The two overlay lists in it refer to items by slug only.
 */
export type LcItemsFragment = { appSettings: Array<{ flatData: { gameOverlayCoreItems: Array<{ flatData: { slug: string | null } }> | null, gameOverlayItemsShowNotifications: Array<{ flatData: { slug: string | null } }> | null } }> | null, firstItemsChunk: Array<{ flatData: LcItemFragment }> | null, secondItemsChunk: Array<{ flatData: LcItemFragment }> | null, thirdItemsChunk: Array<{ flatData: LcItemFragment }> | null, fourthItemsChunk: Array<{ flatData: LcItemFragment }> | null, fifthItemsChunk: Array<{ flatData: LcItemFragment }> | null };

/**
 * type gives only slugs here; GameItemTypeFragment is the shape that also brings a name and
 * description. buildsFrom is a list, whereas the two special upgrade fields hold one string each.
 */
export type LcItemFragment = { riotId: number | null, name: string | null, cost: number | null, depth: number | null, mainItemTag: string | null, situationalDescription: string | null, gameOverlayNotification: string | null, buildsFrom: Array<string> | null, specialUpgradeTo: string | null, specialUpgradeFrom: string | null, type: Array<{ flatData: { slug: string | null } }> | null };

/**
 * Has effectDescription but no cost or build path, so code that needs those must use
 * LcItemFragment or LolGameItemFragment.
 */
export type LolGameItemTooltipFragment = { riotId: number | null, name: string | null, mainItemTag: string | null, situationalDescription: string | null, effectDescription: string | null, type: Array<{ flatData: { slug: string | null } }> | null };

export type GameItemCommonFragment = { riotId: number | null, name: string | null, type: Array<{ flatData: { slug: string | null } }> | null };

/**
 * Among the item shapes, this is the one with buildsInto, tags and fitForChampionType. It has no
 * situationalDescription, so it does not extend the tooltip shape.
 */
export type LolGameItemFragment = { riotId: number | null, name: string | null, cost: number | null, buildsInto: Array<string> | null, buildsFrom: Array<string> | null, mainItemTag: string | null, effectDescription: string | null, tags: Array<{ flatData: GameItemTagsFragment }> | null, type: Array<{ flatData: GameItemTypeFragment }> | null, fitForChampionType: Array<{ flatData: { slug: string | null, name: string | null } }> | null };

export type GameItemTagsFragment = { name: string | null, slug: string | null };

export type GameItemTypeFragment = { slug: string | null, name: string | null, description: string | null };

/**
 * Each flag switches one fragment of the document on. They default to false when omitted, so a
 * caller names just the parts it wants: { withItems: true } brings the app settings and item
 * chunks and nothing else.
 */
export type LcStaticDataVariables = Exact<{
  withChampions?: boolean | null | undefined;
  withTierList?: boolean | null | undefined;
  withItems?: boolean | null | undefined;
  withChampionsAramBalance?: boolean | null | undefined;
  withDescriptiveTexts?: boolean | null | undefined;
  withAugments?: boolean | null | undefined;
}>;


/**
 * The intersection has one group of optional keys per flag, and a whole group is present or absent
 * together. The empty record covers a reply in which no flag was set. Since the keys are optional
 * and nullable, undefined tells you the flag was off and null tells you the server gave no list.
 */
export type LcStaticData =
  | { firstAugmentsChunk?: Array<{ flatData: { riotId: number | null, rarity: string | null, name: string | null, description: string | null } }> | null, secondAugmentsChunk?: Array<{ flatData: { riotId: number | null, rarity: string | null, name: string | null, description: string | null } }> | null, thirdAugmentsChunk?: Array<{ flatData: { riotId: number | null, rarity: string | null, name: string | null, description: string | null } }> | null } & { champions?: Array<{ flatData: ChampionDataFragment }> | null, buildGuide?: Array<{ flatData: LcChampionExpertGuideFragment }> | null } & { championTiers?: Array<{ flatData: { slug: string | null, riftTiers: Array<{ tier: string | null, skillLevel: string | null, role: string | null }> | null } }> | null, tierList?: Array<{ flatData: { riftInfographics: Array<{ championSlug: string | null, role: string | null, skillLevel: string | null }> | null } }> | null } & { appSettings?: Array<{ flatData: { gameOverlayCoreItems: Array<{ flatData: { slug: string | null } }> | null, gameOverlayItemsShowNotifications: Array<{ flatData: { slug: string | null } }> | null } }> | null, firstItemsChunk?: Array<{ flatData: LcItemFragment }> | null, secondItemsChunk?: Array<{ flatData: LcItemFragment }> | null, thirdItemsChunk?: Array<{ flatData: LcItemFragment }> | null, fourthItemsChunk?: Array<{ flatData: LcItemFragment }> | null, fifthItemsChunk?: Array<{ flatData: LcItemFragment }> | null } & { championsAramBalance?: Array<{ flatData: LcChampionAramBalanceFragment }> | null } & { descriptiveTexts?: Array<{ flatData: { tag: string | null, bodies: Array<{ text: string | null }> | null, intros: Array<{ text: string | null }> | null } }> | null, descriptiveTextsPlaceholders?: Array<{ flatData: { positiveBodies: Array<{ text: string | null }> | null, positiveIntros: Array<{ text: string | null }> | null, negativeBodies: Array<{ text: string | null }> | null, negativeIntros: Array<{ text: string | null }> | null } }> | null }
  | Record<PropertyKey, never>
;

export type LcChampionsDataFragment = { champions: Array<{ flatData: ChampionDataFragment }> | null, buildGuide: Array<{ flatData: LcChampionExpertGuideFragment }> | null };

/**
 * Two separate sources: championTiers groups tiers under a champion slug, while tierList entries
 * name the champion inside each riftInfographics row. Code that merges them must match slug
 * against championSlug.
 */
export type LcTierListFragment = { championTiers: Array<{ flatData: { slug: string | null, riftTiers: Array<{ tier: string | null, skillLevel: string | null, role: string | null }> | null } }> | null, tierList: Array<{ flatData: { riftInfographics: Array<{ championSlug: string | null, role: string | null, skillLevel: string | null }> | null } }> | null };

export type LcChampionsAramBalanceFragment = { championsAramBalance: Array<{ flatData: LcChampionAramBalanceFragment }> | null };

/**
 * abilitiesRiotId is a list of strings despite its name, whereas riotId fields in this file are
 * numbers, so convert before comparing. Either damage value may be null, which is not the same as
 * zero.
 */
export type LcChampionAramBalanceFragment = { championSlug: string | null, damageDealt: number | null, damageReceived: number | null, abilitiesRiotId: Array<string> | null, effectDescription: string | null };

/**
 * Both lists use { text } for bodies and intros, so the same code can read them. Tagged texts have
 * one pair of lists, and placeholders have a positive and a negative pair.
 */
export type HighlightsDescriptiveTextsFragment = { descriptiveTexts: Array<{ flatData: { tag: string | null, bodies: Array<{ text: string | null }> | null, intros: Array<{ text: string | null }> | null } }> | null, descriptiveTextsPlaceholders: Array<{ flatData: { positiveBodies: Array<{ text: string | null }> | null, positiveIntros: Array<{ text: string | null }> | null, negativeBodies: Array<{ text: string | null }> | null, negativeIntros: Array<{ text: string | null }> | null } }> | null };

export type LolPerksVariables = Exact<{
  filter: string;
}>;


export type LolPerks = { perks: Array<{ flatData: PerkFragment }> | null };

/**
 * customDescription is an alias set in the fragment text, so it will not be found under that name
 * in the server schema's field list for this selection. childRunes holds strings, not nested
 * perks.
 */
export type PerkFragment = { riotId: number | null, name: string | null, slug: string | null, shortDescription: string | null, longDescription: string | null, childRunes: Array<string> | null, matchResultStatsLabels: Array<string> | null, customDescription: string | null };

/**
 * A perk is reached through rows, then perk, then flatData, with null possible at rows and perk.
 * Only its riotId is given, so its name must come from a perk query.
 */
export type RunesSlotsFragment = { key: string | null, riotId: number | null, name: string | null, rows: Array<{ perk: Array<{ flatData: { riotId: number | null } }> | null }> | null };

export type LolSummonerSpellBySlugVariables = Exact<{
  filter: string;
}>;


export type LolSummonerSpellBySlug = { spells: Array<{ flatData: SummonerSpellFragment }> | null };

export type LolLcStaticDataSummonerSpellsVariables = Exact<{ [key: string]: never; }>;


/**
 * Leaves out the description and tooltip that SummonerSpellFragment has, but keeps the stats,
 * which SummonerSpellCommonFragment does not.
 */
export type LolLcStaticDataSummonerSpells = { summonerSpells: Array<{ flatData: { riotId: number | null, slug: string | null, name: string | null, stats: Array<{ name: string | null, slug: string | null, value: string | null }> | null } }> | null };

export type SummonerSpellCommonFragment = { riotId: number | null, slug: string | null, name: string | null };

export type SummonerSpellFragment = { riotId: number | null, slug: string | null, name: string | null, description: string | null, tooltip: string | null, stats: Array<{ slug: string | null, name: string | null, value: string | null }> | null };

/**
 * The server's ddragonDescription is returned as riotDesc and its description as corvDesc, so
 * reading description on the result gives undefined. The two spreads refer to fragments by name
 * only. A document that uses this text must append both stat fragments as well, or the server
 * cannot resolve the names.
 */
export const LolChampionAbilityFragment = "fragment LolChampionAbilityFragment on ChampionsAbilitiesV1DataFlatDto{activationKey riotDesc:ddragonDescription corvDesc:description name slug stats{...ChampionAbilityStatFragment}customStats{...ChampionAbilityCustomStatFragment}}";

export const ChampionAbilityCommonFragment = "fragment ChampionAbilityCommonFragment on ChampionsAbilitiesV1DataFlatDto{slug name activationKey}";

export const ChampionAbilityStatFragment = "fragment ChampionAbilityStatFragment on ChampionsAbilitiesV1statsChildDto{slug value}";

export const ChampionAbilityCustomStatFragment = "fragment ChampionAbilityCustomStatFragment on ChampionsAbilitiesV1customStatsChildDto{slug value}";

/**
 * Each alias is needed because the same server field is queried three times in one selection,
 * which would conflict otherwise. With pages of 200, the entry at position 450 lands in the third
 * chunk at index 50. Positions from 600 on are not requested; a further chunk would start at
 * skip:600.
 */
export const LcArenaAugmentsFragment = "fragment LcArenaAugmentsFragment on AppQueries{firstAugmentsChunk:queryChampionsAugmentsV1Contents(top:200 skip:0){flatData{riotId rarity name description}}secondAugmentsChunk:queryChampionsAugmentsV1Contents(top:200 skip:200){flatData{riotId rarity name description}}thirdAugmentsChunk:queryChampionsAugmentsV1Contents(top:200 skip:400){flatData{riotId rarity name description}}}";

/**
 * Written on the entry type AramAugments, not on a flat data type, so it must be spread beside
 * flatData and never within it.
 */
export const AramAugmentFields = "fragment AramAugmentFields on AramAugments{lastModified id flatData{riotId name description tier rarity topChampions isAbilityAugment}}";

/**
 * Spreads four fragments directly, and LolChampionAbilityFragment brings in two more for stats. A
 * document using it must therefore append six further fragment texts, as LcStaticDataQueryGql
 * does.
 */
export const ChampionDataFragment = "fragment ChampionDataFragment on ChampionsV1DataFlatDto{riotId damage slug name title lore tags type{flatData{...ChampionTypeFragment}}abilities{flatData{...LolChampionAbilityFragment}}difficulty{flatData{...ChampionDifficultyFragment}}customDifficulty{flatData{...ChampionDifficultyFragment}}difficultyLevel powerSpikes{early late mid}moderators{flatData{...ModeratorFragment}}damageType playStyle socialCommunities{slug url}preMobility preToughness preControl preDamage postMobility postToughness postControl postDamage}";

/**
 * Depends on ChampionAbilityCommonFragment and ChampionDifficultyFragment. The second is spread
 * twice, for difficulty and customDifficulty, but its text may be appended only once, since
 * fragment names must be unique in a document.
 */
export const ChampionCommonFragment = "fragment ChampionCommonFragment on ChampionsV1DataFlatDto{slug riotId name title isInFreeRotation abilities{flatData{...ChampionAbilityCommonFragment}}type{flatData{slug name}}difficulty{flatData{...ChampionDifficultyFragment}}customDifficulty{flatData{...ChampionDifficultyFragment}}}";

export const LolChampionCommonFragment = "fragment LolChampionCommonFragment on ChampionsV1DataFlatDto{slug riotId name title isInFreeRotation type{flatData{...LolChampionTypeFragment}}difficulty{flatData{...LolChampionDifficultyFragment}}customDifficulty{flatData{...LolChampionDifficultyFragment}}}";

export const ChampionTypeFragment = "fragment ChampionTypeFragment on ChampionTypeV1DataFlatDto{slug name}";

export const LolChampionTypeFragment = "fragment LolChampionTypeFragment on ChampionTypeV1DataFlatDto{slug name}";

export const ChampionDifficultyFragment = "fragment ChampionDifficultyFragment on ChampionDifficultyV1DataFlatDto{slug name color level}";

export const LolChampionDifficultyFragment = "fragment LolChampionDifficultyFragment on ChampionDifficultyV1DataFlatDto{slug name color level}";

export const ModeratorFragment = "fragment ModeratorFragment on ModeratorsV1DataFlatDto{summonerName region rank division icon links{slug link}shortBio}";

/**
 * Uses $buildDataFilter without declaring it, since fragments cannot declare variables here. Any
 * operation that spreads this must define a variable with exactly that name, as
 * LcChampionCustomBuilds does.
 */
export const LcCustomChampionsBuildFragment = "fragment LcCustomChampionsBuildFragment on AppQueries{championBuilds:queryChampionsBuildsV1Contents(filter:$buildDataFilter){flatData{...LolChampionCustomBuildFragment}}}";

/**
 * The server field iDs is renamed to IDs, which is the key the type expects. The nested items
 * selection belongs to each item group and takes only riotId, keeping the build reply small.
 */
export const LolChampionCustomBuildFragment = "fragment LolChampionCustomBuildFragment on ChampionsBuildsV1DataFlatDto{slug champion role name patch spells{flatData{riotId}}skillOrder perks{IDs:iDs style subStyle}items{type timeToTarget items{flatData{riotId}}}}";

/**
 * Spells and perks are asked for in a single page of 200, while items are split over five pages.
 * The skip values 0, 200, 400, 600 and 800 reach positions 0 to 999, so an item at position 1000
 * would not be fetched.
 */
export const LcStaticDataFragment = "fragment LcStaticDataFragment on AppQueries{summonerSpells:querySummonersSpellsV1Contents(top:200){flatData{...SummonerSpellCommonFragment}}perks:queryRunesV1Contents(top:200){flatData{riotId name slug matchResultStatsLabels}}firstItemsChunk:queryGameItemsV1Contents(top:200 skip:0){flatData{...LcItemFragment}}secondItemsChunk:queryGameItemsV1Contents(top:200 skip:200){flatData{...LcItemFragment}}thirdItemsChunk:queryGameItemsV1Contents(top:200 skip:400){flatData{...LcItemFragment}}fourthItemsChunk:queryGameItemsV1Contents(top:200 skip:600){flatData{...LcItemFragment}}fifthItemsChunk:queryGameItemsV1Contents(top:200 skip:800){flatData{...LcItemFragment}}}";

export const ChampionComboFragment = "fragment ChampionComboFragment on ChampionCombosV1DataFlatDto{slug championSlug difficulty{flatData{...ChampionComboDifficultyFragment}}executionText notes sequence{items}shortDescription tags thumbnailId videoUrl}";

export const ChampionComboDifficultyFragment = "fragment ChampionComboDifficultyFragment on ChampionComboDifficultyV1DataFlatDto{slug name index color}";

export const ChampionsMatchupsFragment = "fragment ChampionsMatchupsFragment on ChampionsMatchupsV1DataFlatDto{enemyChampion enemyRole playerChampion role matchupTips}";

export const ChampionWinLaneAdvicesFragment = "fragment ChampionWinLaneAdvicesFragment on ChampionsWinLaneAdvicesV1DataFlatDto{advices{text}championSlug roles}";

export const LcChampionGuideFragment = "fragment LcChampionGuideFragment on ChampionsRoleDataV1DataFlatDto{role strengths weaknesses gameStages{...LcChampionGuideGameStagesFragment}howToPlayVideo}";

export const LcChampionGuideGameStagesFragment = "fragment LcChampionGuideGameStagesFragment on ChampionsRoleDataV1gameStagesChildDto{gamePlan gameStage powerSpike powerSpikeDescription}";

export const LcChampionExpertGuideFragment = "fragment LcChampionExpertGuideFragment on LolChampionsExpertGuidesDataFlatDto{championSlug championRoles difficulty{flatData{slug name index color}}videoUrl placeholderImage expertVideoGuideTimestamps{name time}}";

/**
 * Pages items the same way as LcStaticDataFragment and under the same aliases, so code that joins
 * the five chunks can serve both replies. The app settings query sits in the same fragment, so the
 * withItems flag loads both or neither.
 */
export const LcItemsFragment = "fragment LcItemsFragment on AppQueries{appSettings:queryAppSettingsV1Contents{flatData{gameOverlayCoreItems{flatData{slug}}gameOverlayItemsShowNotifications{flatData{slug}}}}firstItemsChunk:queryGameItemsV1Contents(top:200 skip:0){flatData{...LcItemFragment}}secondItemsChunk:queryGameItemsV1Contents(top:200 skip:200){flatData{...LcItemFragment}}thirdItemsChunk:queryGameItemsV1Contents(top:200 skip:400){flatData{...LcItemFragment}}fourthItemsChunk:queryGameItemsV1Contents(top:200 skip:600){flatData{...LcItemFragment}}fifthItemsChunk:queryGameItemsV1Contents(top:200 skip:800){flatData{...LcItemFragment}}}";

export const LcItemFragment = "fragment LcItemFragment on GameItemsV1DataFlatDto{riotId name cost depth mainItemTag situationalDescription gameOverlayNotification buildsFrom specialUpgradeTo specialUpgradeFrom type{flatData{slug}}}";

export const LolGameItemTooltipFragment = "fragment LolGameItemTooltipFragment on GameItemsV1DataFlatDto{riotId name mainItemTag situationalDescription effectDescription type{flatData{slug}}}";

export const GameItemCommonFragment = "fragment GameItemCommonFragment on GameItemsV1DataFlatDto{riotId name type{flatData{slug}}}";

export const LolGameItemFragment = "fragment LolGameItemFragment on GameItemsV1DataFlatDto{riotId name cost tags{flatData{...GameItemTagsFragment}}buildsInto buildsFrom mainItemTag effectDescription type{flatData{...GameItemTypeFragment}}fitForChampionType{flatData{slug name}}}";

export const GameItemTagsFragment = "fragment GameItemTagsFragment on GameItemTagV1DataFlatDto{name slug}";

export const GameItemTypeFragment = "fragment GameItemTypeFragment on GameItemTypeV1DataFlatDto{slug name description}";

/**
 * Champions and guides are each limited to one page of 200 with no second chunk, so entries past
 * that count do not arrive. Nothing links a guide to its champion except the championSlug inside
 * it.
 */
export const LcChampionsDataFragment = "fragment LcChampionsDataFragment on AppQueries{champions:queryChampionsV1Contents(top:200){flatData{...ChampionDataFragment}}buildGuide:queryLolChampionsExpertGuidesContents(top:200){flatData{...LcChampionExpertGuideFragment}}}";

/**
 * championTiers names its page size, but tierList passes no arguments and so gets whatever number
 * of entries the server returns by default.
 */
export const LcTierListFragment = "fragment LcTierListFragment on AppQueries{championTiers:queryChampionTiersV1Contents(top:200 skip:0){flatData{slug riftTiers{tier skillLevel role}}}tierList:queryTierListContentV1Contents{flatData{riftInfographics{championSlug role skillLevel}}}}";

/**
 * The plural name selects the list at the query root and spreads the singular
 * LcChampionAramBalanceFragment for each entry. The names differ by one letter, and a document
 * needs both texts.
 */
export const LcChampionsAramBalanceFragment = "fragment LcChampionsAramBalanceFragment on AppQueries{championsAramBalance:queryChampionsAramBalanceV1Contents(top:200 skip:0){flatData{...LcChampionAramBalanceFragment}}}";

export const LcChampionAramBalanceFragment = "fragment LcChampionAramBalanceFragment on ChampionsAramBalanceV1DataFlatDto{championSlug damageDealt damageReceived abilitiesRiotId effectDescription}";

/**
 * Aliases give the reply one common key: body is renamed to text in both queries, and intro is
 * renamed only for placeholders, because the tagged texts already call that field text. Dropping
 * an alias would leave text undefined for that list.
 */
export const HighlightsDescriptiveTextsFragment = "fragment HighlightsDescriptiveTextsFragment on AppQueries{descriptiveTexts:queryHighlightsDescriptiveTextV1Contents(top:300){flatData{bodies{text:body}tag intros{text}}}descriptiveTextsPlaceholders:queryDescriptiveTextPlaceholderV1Contents(top:300){flatData{positiveBodies{text:body}positiveIntros{text:intro}negativeBodies{text:body}negativeIntros{text:intro}}}}";

/**
 * Renames customLongDescription to customDescription, while longDescription keeps its own name, so
 * the two long texts stay separate in the reply.
 */
export const PerkFragment = "fragment PerkFragment on RunesV1DataFlatDto{riotId name slug shortDescription longDescription customDescription:customLongDescription childRunes matchResultStatsLabels}";

export const RunesSlotsFragment = "fragment RunesSlotsFragment on RunesSlotsV1DataFlatDto{key riotId name rows{perk{flatData{riotId}}}}";

export const SummonerSpellCommonFragment = "fragment SummonerSpellCommonFragment on SummonersSpellsV1DataFlatDto{riotId slug name}";

export const SummonerSpellFragment = "fragment SummonerSpellFragment on SummonersSpellsV1DataFlatDto{riotId slug name description tooltip stats{slug name value}}";

/**
 * The operation text comes first and the fragments it needs follow, including those reached
 * through another fragment. No separator is required, because a closing brace ends one definition
 * and the word fragment starts the next. The fragment constants must be declared above this line,
 * since they are read as soon as the module loads.
 */
export const LolChampionAbilityBySlugGql: GqlDocument<LolChampionAbilityBySlug, LolChampionAbilityBySlugVariables> = "query LolChampionAbilityBySlug($filter:String!){items:queryChampionsAbilitiesV1Contents(filter:$filter){flatData{...LolChampionAbilityFragment}}}" + LolChampionAbilityFragment + ChampionAbilityStatFragment + ChampionAbilityCustomStatFragment;

/**
 * Two pages of 200 cover positions 0 to 399; the entry at position 250 is index 50 of
 * aramAugmentsChunk2. The fragment is spread twice but appended once.
 */
export const LolTierListMayhemStaticQueryGql: GqlDocument<LolTierListMayhemStaticQuery, LolTierListMayhemStaticQueryVariables> = "query LolTierListMayhemStaticQuery{aramAugmentsChunk1:queryAramAugmentsContents(top:200 skip:0){...AramAugmentFields}aramAugmentsChunk2:queryAramAugmentsContents(top:200 skip:200){...AramAugmentFields}}" + AramAugmentFields;

/**
 * All fields are written inline, so there is no fragment to append. Raising top:1 would let more
 * than one champion record into the reply.
 */
export const LolChampionMayhemAugmentsStaticQueryGql: GqlDocument<LolChampionMayhemAugmentsStaticQuery, LolChampionMayhemAugmentsStaticQueryVariables> = "query LolChampionMayhemAugmentsStaticQuery($championFilter:String){championMayhemAugments:queryAramChampionAugmentsContents(filter:$championFilter top:1){id flatData{championSlug augments{ranking augmentRiotId}}}}";

export const LcChampionCustomBuildsQueryGql: GqlDocument<LcChampionCustomBuilds, LcChampionCustomBuildsVariables> = "query LcChampionCustomBuilds($buildDataFilter:String!$withStaticData:Boolean=false){...LcCustomChampionsBuildFragment ...LcStaticDataFragment@include(if:$withStaticData)}" + LcCustomChampionsBuildFragment + LolChampionCustomBuildFragment + LcStaticDataFragment + LcItemFragment + SummonerSpellCommonFragment;

export const LcObsSummonerChampionStaticDataQueryGql: GqlDocument<LcObsSummonerChampionStaticData, LcObsSummonerChampionStaticDataVariables> = "query LcObsSummonerChampionStaticData($championCombosFilter:String!$gamePlanFilter:String!$withGamePlan:Boolean!){combos:queryChampionCombosV1Contents(filter:$championCombosFilter top:200 skip:0){flatData{...ChampionComboFragment}}gamePlan:queryChampionsRoleDataV1Contents(filter:$gamePlanFilter)@include(if:$withGamePlan){flatData{...LcChampionGuideFragment}}}" + ChampionComboFragment + ChampionComboDifficultyFragment + LcChampionGuideFragment + LcChampionGuideGameStagesFragment;

/**
 * Both lists are fetched in one request, and neither gives a page size, so the number of entries
 * is left to the server's default.
 */
export const LcPlayerStaticDataQueryGql: GqlDocument<LcPlayerStaticData, LcPlayerStaticDataVariables> = "query LcPlayerStaticData($championsMatchupsFilter:String$championWinLaneAdvicesFilter:String){matchups:queryChampionsMatchupsV1Contents(filter:$championsMatchupsFilter){flatData{...ChampionsMatchupsFragment}}championWinLaneAdvices:queryChampionsWinLaneAdvicesV1Contents(filter:$championWinLaneAdvicesFilter){flatData{...ChampionWinLaneAdvicesFragment}}}" + ChampionsMatchupsFragment + ChampionWinLaneAdvicesFragment;

/**
 * Selects combos just as LcObsSummonerChampionStaticDataQueryGql does, but the variable is named
 * comboFilter, not championCombosFilter. Passing the other name would leave the required variable
 * unset.
 */
export const LolInGameOverlayChampionCombosQueryGql: GqlDocument<LolInGameOverlayChampionCombos, LolInGameOverlayChampionCombosVariables> = "query LolInGameOverlayChampionCombos($comboFilter:String!){combos:queryChampionCombosV1Contents(filter:$comboFilter top:200 skip:0){flatData{...ChampionComboFragment}}}" + ChampionComboFragment + ChampionComboDifficultyFragment;

/**
 * Covers the same 1000 positions as the item chunks in LcStaticDataFragment but with the tooltip
 * fields. The item at position 650 comes back in itemsChunk4 at index 50. The aliases also differ,
 * so code that reads firstItemsChunk will not work on this reply.
 */
export const LolGameItemsGql: GqlDocument<LolGameItems, LolGameItemsVariables> = "query LolGameItems{itemsChunk1:queryGameItemsV1Contents(top:200 skip:0){flatData{...LolGameItemTooltipFragment}}itemsChunk2:queryGameItemsV1Contents(top:200 skip:200){flatData{...LolGameItemTooltipFragment}}itemsChunk3:queryGameItemsV1Contents(top:200 skip:400){flatData{...LolGameItemTooltipFragment}}itemsChunk4:queryGameItemsV1Contents(top:200 skip:600){flatData{...LolGameItemTooltipFragment}}itemsChunk5:queryGameItemsV1Contents(top:200 skip:800){flatData{...LolGameItemTooltipFragment}}}" + LolGameItemTooltipFragment;

/**
 * Six spreads, each behind its own flag, let one document serve callers with different needs. All
 * sixteen fragment texts are sent even if only one flag is true. A fragment added to any of the
 * six must also join this chain once, with the fragments it spreads in turn.
 */
export const LcStaticDataQueryGql: GqlDocument<LcStaticData, LcStaticDataVariables> = "query LcStaticData($withChampions:Boolean=false$withTierList:Boolean=false$withItems:Boolean=false$withChampionsAramBalance:Boolean=false$withDescriptiveTexts:Boolean=false$withAugments:Boolean=false){...LcArenaAugmentsFragment@include(if:$withAugments)...LcChampionsDataFragment@include(if:$withChampions)...LcTierListFragment@include(if:$withTierList)...LcItemsFragment@include(if:$withItems)...LcChampionsAramBalanceFragment@include(if:$withChampionsAramBalance)...HighlightsDescriptiveTextsFragment@include(if:$withDescriptiveTexts)}" + LolChampionAbilityFragment + ChampionAbilityStatFragment + ChampionAbilityCustomStatFragment + LcArenaAugmentsFragment + ChampionDataFragment + ChampionTypeFragment + ChampionDifficultyFragment + ModeratorFragment + LcChampionExpertGuideFragment + LcItemsFragment + LcItemFragment + LcChampionsDataFragment + LcTierListFragment + LcChampionsAramBalanceFragment + LcChampionAramBalanceFragment + HighlightsDescriptiveTextsFragment;

/**
 * Asks for the first 100 matches only, half the page size used for perks in LcStaticDataFragment,
 * so a broad filter can be cut short.
 */
export const LolPerksGql: GqlDocument<LolPerks, LolPerksVariables> = "query LolPerks($filter:String!){perks:queryRunesV1Contents(filter:$filter top:100 skip:0){flatData{...PerkFragment}}}" + PerkFragment;

/**
 * No page size is given, and the filter string alone decides which spells match. The result is a
 * list in spells even for a single hit.
 */
export const LolSummonerSpellBySlugGql: GqlDocument<LolSummonerSpellBySlug, LolSummonerSpellBySlugVariables> = "query LolSummonerSpellBySlug($filter:String!){spells:querySummonersSpellsV1Contents(filter:$filter){flatData{...SummonerSpellFragment}}}" + SummonerSpellFragment;

/**
 * Takes no variables and requests one page of 200 spells. The fields are inline, with stats
 * included, so nothing is appended after the operation.
 */
export const LolLcStaticDataSummonerSpellsQueryGql: GqlDocument<LolLcStaticDataSummonerSpells, LolLcStaticDataSummonerSpellsVariables> = "query LolLcStaticDataSummonerSpells{summonerSpells:querySummonersSpellsV1Contents(top:200){flatData{riotId slug name stats{name slug value}}}}";
