// Made from the .graphql files of this folder by `npm run graphql`. Edit those, not this one.

import type { GqlDocument } from '@corvantile/corv-shared/desktop/api/gql-document';

/** Internal type. DO NOT USE DIRECTLY. */
type Exact<T extends { [key: string]: unknown }> = { [K in keyof T]: T[K] };
/** Internal type. DO NOT USE DIRECTLY. */
export type Incremental<T> = T | { [P in keyof T]?: P extends ' $fragmentName' | '__typename' ? T[P] : never };
/**
 * In the filters for the composition lists, set is an array, while the recommendation, metrics and
 * profile filters take a single string. The two shapes cannot be swapped.
 */
export type TftPublicCompositionsFilter = {
  set?: Array<string> | null | undefined;
  isExported?: boolean | null | undefined;
};

/**
 * Has no isExported, so a filter object written for public or own compositions fails the excess
 * property check here.
 */
export type TftMetaCompositionsFilter = {
  set?: Array<string> | null | undefined;
};

export type TftMyCompositionsFilter = {
  set?: Array<string> | null | undefined;
  isExported?: boolean | null | undefined;
};

/**
 * Every field may be left out, so an empty object is a valid filter. Here set is one string while
 * patch is a list.
 */
export type TftRecommendedCompositionsFilter = {
  champion?: Array<string> | null | undefined;
  augment?: Array<string> | null | undefined;
  set?: string | null | undefined;
  patch?: Array<string> | null | undefined;
  gameStage?: TftRecommendedCompositionGameStage | null | undefined;
};

export type TftTopChampionsPerItemFilter = {
  set?: string | null | undefined;
};

/**
 * Several tiers can be combined, but only one region and one set fit in a filter.
 */
export type TftMetricsFilter = {
  set?: string | null | undefined;
  tiers?: Array<TftTier> | null | undefined;
  region?: TftRegion | null | undefined;
};

/**
 * A player is named by game name, tag line and region together, and all three are required. Only
 * the set may be left out.
 */
export type TftProfileFilter = {
  gameName: string;
  tagLine: string;
  region: TftRegion;
  set?: string | null | undefined;
};

/**
 * This and the unions below are declared here and not imported from enums.generated. The constants
 * there still fit, because both sides are the same string literals, but a value added to only one
 * side would stop type-checking.
 */
export type TftTier =
  | 'BRONZE'
  | 'CHALLENGER'
  | 'DIAMOND'
  | 'EMERALD'
  | 'GOLD'
  | 'GRANDMASTER'
  | 'IRON'
  | 'MASTER'
  | 'PLATINUM'
  | 'SILVER';

export type TftRegion =
  | 'ALL'
  | 'BR'
  | 'EUNE'
  | 'EUW'
  | 'JP'
  | 'KR'
  | 'LAN'
  | 'LAS'
  | 'ME'
  | 'NA'
  | 'OCE'
  | 'PBE'
  | 'PH'
  | 'RU'
  | 'SG'
  | 'TH'
  | 'TR'
  | 'TW'
  | 'UNKNOWN'
  | 'VN';

export type TftQueue =
  | 'DOUBLE_UP'
  | 'HYPER_ROLL'
  | 'NORMAL'
  | 'RANKED'
  | 'SET_REVIVAL'
  | 'SOUL_BRAWL';

export type TftMetaCompositionsSort =
  | 'CREATED_AT_ASC'
  | 'CREATED_AT_DESC'
  | 'TIER_ASC'
  | 'TIER_DESC'
  | 'UPDATED_AT_ASC'
  | 'UPDATED_AT_DESC';

export type TftPublicCompositionsSort =
  | 'CREATED_AT_ASC'
  | 'CREATED_AT_DESC'
  | 'RATING_ASC'
  | 'RATING_DESC'
  | 'TIER_ASC'
  | 'TIER_DESC'
  | 'UPDATED_AT_ASC'
  | 'UPDATED_AT_DESC';

export type TftMyCompositionsSort =
  | 'CREATED_AT_ASC'
  | 'CREATED_AT_DESC'
  | 'RATING_ASC'
  | 'RATING_DESC'
  | 'TIER_ASC'
  | 'TIER_DESC'
  | 'UPDATED_AT_ASC'
  | 'UPDATED_AT_DESC';

export type TftRecommendedCompositionGameStage =
  | 'ANY'
  | 'EARLY'
  | 'LATE'
  | 'MID';

export type TftCompositionState =
  | 'TFT_COMPOSITION_STATE_META'
  | 'TFT_COMPOSITION_STATE_PRIVATE'
  | 'TFT_COMPOSITION_STATE_PUBLIC';

export type TftCompositionVote =
  | 'TFT_COMPOSITION_VOTE_DOWN'
  | 'TFT_COMPOSITION_VOTE_NONE'
  | 'TFT_COMPOSITION_VOTE_UP';

export type TftProfileSynergyStyle =
  | 'BRONZE'
  | 'CHROMATIC'
  | 'GOLD'
  | 'NO_STYLE'
  | 'ORANGE'
  | 'SILVER';

export type BadgeVar =
  | 'ARCHETYPE_ID'
  | 'CHAMPION_SLUG'
  | 'LOSE_NUMBER'
  | 'LP_NUMBER'
  | 'PLACE_NUMBER'
  | 'WINS_NUMBER';

/**
 * The type describes the data that comes back, and the constant of the same name further down
 * holds the GraphQL text that asks for it. At the top level only id and slug are never null, so
 * everything else, guide and formation included, needs a null check.
 */
export type TftCompositionItemBasicFragment = { createdAt: string | null, description: string | null, difficulty: string | null, id: string, slug: string, isExported: boolean | null, name: string | null, playstyle: string | null, patch: string | null, rating: number | null, set: string | null, state: TftCompositionState | null, tier: string | null, updatedAt: string | null, userVote: TftCompositionVote | null, hasGuide: boolean | null, formation: TftFormationFragment | null, guide: { whenToMake: string | null, compositionId: string | null, carousel: { items: Array<{ slug: string }> | null } | null, augments: { augments: Array<{ slug: string }> | null } | null, alternatives: { champions: Array<{ alternative: Array<{ slug: string }> | null, base: Array<{ slug: string }> | null }> | null, items: Array<{ champion: { slug: string } | null, items: Array<{ slug: string }> | null }> | null } | null, early: { advice: string | null, formation: TftFormationFragment | null } | null, mid: { advice: string | null, formation: TftFormationFragment | null } | null, video: { previewURL: string | null, videoURL: string | null } | null } | null };

/**
 * The cursor is what the next request hands back as its cursor variable, as long as hasNextPage is
 * true. The total may be null, so it cannot decide whether to go on.
 */
export type TftPageInfoFragment = { cursor: string | null, hasNextPage: boolean, totalItems: number | null };

export type TftOverlayCommunityCompositionsQueryVariables = Exact<{
  filter?: TftPublicCompositionsFilter | null | undefined;
  /**
   * GraphQL turns a single value given for a list into a list of one, so 'RATING_DESC' and
   * ['RATING_DESC'] mean the same. The array form is needed to sort by more than one key.
   */
  sort?: Array<TftPublicCompositionsSort> | TftPublicCompositionsSort | null | undefined;
  /**
   * Goes into the query as the first argument, with cursor as after: a size of 20 and no cursor
   * asks for the first 20 items.
   */
  size?: number | null | undefined;
  cursor?: string | null | undefined;
}>;


/**
 * Errors are reported inside the data, beside items, so a request can succeed as a whole while
 * this list is null and errors holds the messages.
 */
export type TftOverlayCommunityCompositionsQuery = { tft: { publicCompositions: { errors: Array<{ message: string }> | null, items: Array<TftCompositionItemBasicFragment> | null, pageInfo: TftPageInfoFragment | null } | null } | null };

export type TftOverlayMyCompositionsQueryVariables = Exact<{
  filter?: TftMyCompositionsFilter | null | undefined;
  sort?: Array<TftMyCompositionsSort> | TftMyCompositionsSort | null | undefined;
  size?: number | null | undefined;
  cursor?: string | null | undefined;
}>;


/**
 * No errors field is asked for here, whereas myCompositions in TftOverlayDynamicDataQuery has one,
 * so code shared by the two results cannot count on it.
 */
export type TftOverlayMyCompositionsQuery = { tft: { myCompositions: { items: Array<TftCompositionItemBasicFragment> | null, pageInfo: TftPageInfoFragment | null } | null } | null };

/**
 * One request fills three composition lists, and each has its own filter, sort, size and cursor,
 * told apart by prefix. Moving one list to its next page through this query would fetch the other
 * parts again as well.
 */
export type TftOverlayDynamicDataQueryVariables = Exact<{
  communityCompsFilter?: TftPublicCompositionsFilter | null | undefined;
  communityCompsSort?: Array<TftPublicCompositionsSort> | TftPublicCompositionsSort | null | undefined;
  communityCompsSize?: number | null | undefined;
  communityCompsCursor?: string | null | undefined;
  metaCompsFilter?: TftMetaCompositionsFilter | null | undefined;
  metaCompsSort?: Array<TftMetaCompositionsSort> | TftMetaCompositionsSort | null | undefined;
  metaCompsSize?: number | null | undefined;
  metaCompsCursor?: string | null | undefined;
  myCompsFilter?: TftMyCompositionsFilter | null | undefined;
  myCompsSort?: Array<TftMyCompositionsSort> | TftMyCompositionsSort | null | undefined;
  myCompsSize?: number | null | undefined;
  myCompsCursor?: string | null | undefined;
  topChampionsPerItemFilter?: TftTopChampionsPerItemFilter | null | undefined;
  metricsItemsFilter?: TftMetricsFilter | null | undefined;
}>;


/**
 * The parts under tft can be null independently, so one missing list says nothing about the
 * others. The community variables fill publicCompositions.
 */
export type TftOverlayDynamicDataQuery = { tft: { metrics: { topChampionsPerItem: Array<{ item: { slug: string } | null, champions: Array<{ slug: string }> | null }> | null, items: Array<{ slug: string, tier: string | null, avgPlacement: number | null }> | null } | null, publicCompositions: { errors: Array<{ message: string }> | null, items: Array<TftCompositionItemBasicFragment> | null, pageInfo: TftPageInfoFragment | null } | null, metaCompositions: { errors: Array<{ message: string }> | null, items: Array<TftCompositionItemBasicFragment> | null, pageInfo: TftPageInfoFragment | null } | null, myCompositions: { items: Array<TftCompositionItemBasicFragment> | null, pageInfo: TftPageInfoFragment | null, errors: Array<{ message: string }> | null } | null } | null };

/**
 * Both filters are required, even when only one of the two results is of interest. An empty object
 * satisfies the type.
 */
export type TftOverlayRecommendedCompositionsQueryVariables = Exact<{
  championsFilter: TftRecommendedCompositionsFilter;
  augmentsFilter: TftRecommendedCompositionsFilter;
}>;


/**
 * The two keys are aliases for the same schema field, asked for twice with different filters. One
 * composition can therefore turn up in both lists.
 */
export type TftOverlayRecommendedCompositionsQuery = { tft: { recommendedCompositionsByChampions: { items: Array<TftCompositionItemBasicFragment> | null } | null, recommendedCompositionsByAugments: { items: Array<TftCompositionItemBasicFragment> | null } | null } | null };

export type TftChampionFragment = { slug: string, summons: Array<{ slug: string }> | null };

/**
 * A champion as placed on a board: the slug sits one level down, in champion, which may be null
 * although level or items are set.
 */
export type TftChampionWithItemsFragment = { level: number | null, headlinerSynergy: string | null, hasAnomaly: boolean | null, hasPowerUp: boolean | null, champion: TftChampionFragment | null, items: Array<{ slug: string }> | null };

/**
 * The place on the board is a single number, not a pair. A position has room for a champion and a
 * summon, and either can be null, so check which one is there before reading a slug.
 */
export type TftPositionFragment = { coordinates: number | null, champion: TftChampionWithItemsFragment | null, summon: { slug: string, items: Array<{ slug: string }> | null } | null };

/**
 * The core champions are full positions with items and coordinates of their own, not references
 * into positions, so matching the two lists means comparing slugs or coordinates.
 */
export type TftFormationFragment = { positions: Array<TftPositionFragment> | null, coreChampions: Array<TftPositionFragment> | null, chosen: { slug: string } | null };

/**
 * The badges key is optional as well as nullable, because the query skips it when skipBadges is
 * true. Undefined then means it was not asked for, while null means it was asked for and came back
 * without a value.
 */
export type TftPreGameProfileFragment = { region: TftRegion | null, info: { profileIcon: number | null, region: TftRegion | null, gameName: string, tagLine: string } | null, badges?: Array<{ slug: string, metadata: Array<{ key: BadgeVar, value: string }> | null }> | null, rank: { division: string | null, tier: TftTier | null } | null, stats: { champions: { items: Array<{ games: number, name: string }> | null } | null, archetypes: { items: Array<{ id: string, games: number, formation: { synergies: Array<{ slug: string, style: TftProfileSynergyStyle | null }> | null, units: Array<{ slug: string }> | null } | null }> | null } | null } | null, performance: Array<{ performance: { averagePlace: number | null, games: number } | null }> | null };

/**
 * The id is the schema's matchId under another name. A unit's items are plain strings here,
 * whereas items on a board position are objects with a slug.
 */
export type TftProfileMatchFragment = { placement: number, id: string, traits: Array<{ numUnits: number, slug: string, style: TftProfileSynergyStyle | null, tierCurrent: number | null, tierTotal: number | null }> | null, units: Array<{ slug: string, tier: number | null, items: Array<string> | null }> | null, augments: Array<{ slug: string }> | null };

export type TftProfileMatchHistoryFragment = { stats: { matches: { items: Array<TftProfileMatchFragment> | null } | null } | null };

/**
 * The queue and skipBadges have no default and must be given, since the profile fragment uses both
 * in its own arguments.
 */
export type TftOverlayPregameDataQueryVariables = Exact<{
  filter?: Array<TftProfileFilter> | TftProfileFilter | null | undefined;
  queue: TftQueue;
  patches?: Array<string> | string | null | undefined;
  skipBadges: boolean;
  /**
   * Left out, this becomes 3 and archetypeLimit becomes 20, the defaults in the query text. By the
   * GraphQL rules an explicit null replaces the default and is passed on as null.
   */
  championLimit?: number | null | undefined;
  archetypeLimit?: number | null | undefined;
}>;


/**
 * The result is a list because the filter may name several players. Each entry carries its own
 * profile and error, so one player can fail while the others load.
 */
export type TftOverlayPregameDataQuery = { tft: { profile: Array<{ profile: TftPreGameProfileFragment | null, error: { message: string } | null }> | null } | null };

export type TftOverlayMatchHistoryQueryVariables = Exact<{
  filter?: Array<TftProfileFilter> | TftProfileFilter | null | undefined;
  queue: TftQueue;
  patches?: Array<string> | string | null | undefined;
  /**
   * Falls back to 7 matches when left out.
   */
  matchesFirst?: number | null | undefined;
}>;


export type TftOverlayMatchHistoryQuery = { tft: { profile: Array<{ profile: TftProfileMatchHistoryFragment | null, error: { message: string } | null }> | null } | null };

/**
 * Has the same fields as a trait in TftProfileMatchFragment, so code that draws one can draw the
 * other.
 */
export type TftMatchRegistryTraitFragment = { slug: string, numUnits: number, style: TftProfileSynergyStyle | null, tierCurrent: number | null, tierTotal: number | null };

export type TftCompositionStatsVariantFragment = { avgPlace: number, traits: Array<TftMatchRegistryTraitFragment> | null, formation: { positions: Array<TftPositionFragment> | null } | null };

/**
 * The averages and rates are never null, but tier is. The formation here has only positions,
 * without the coreChampions and chosen of TftFormationFragment, so it cannot be passed where that
 * type is expected.
 */
export type TftCompositionStatsFragment = { id: string, slug: string, avgPlace: number, tier: string | null, winRate: number, pickRate: number, top4Rate: number, top2Traits: { trait1Slug: string | null, trait2Slug: string | null } | null, traits: Array<TftMatchRegistryTraitFragment> | null, formation: { positions: Array<TftPositionFragment> | null } | null, details: { data: { variationLvl8: Array<TftCompositionStatsVariantFragment> | null, variationLvl9: Array<TftCompositionStatsVariantFragment> | null } | null } | null };

export type TftOverlayCurrentSummonerSpecificDataQueryVariables = Exact<{
  compositionsRanks: Array<TftTier> | TftTier;
  /**
   * The query declares this variable as TftSet, but the type here is a plain string, so the
   * compiler does not notice a value that the schema refuses.
   */
  currentSet: string;
  compositionLimit?: number | null | undefined;
}>;


/**
 * The list wraps its rows in a data field of its own, next to errors, so the rows are at
 * tft.metrics.compositions.list.data, with a possible null at each step.
 */
export type TftOverlayCurrentSummonerSpecificDataQuery = { tft: { metrics: { compositions: { list: { data: Array<TftCompositionStatsFragment> | null, errors: Array<{ message: string }> | null } | null } | null } | null } | null };

/**
 * A fragment names others only inside its text, so nothing here pulls them in. Any query that
 * spreads this one must also append TftFormationFragment and, through it, the position and
 * champion fragments.
 */
export const TftCompositionItemBasicFragment = "fragment TftCompositionItemBasicFragment on TftComposition{createdAt description difficulty formation{...TftFormationFragment}id slug isExported name playstyle patch rating set state tier updatedAt userVote hasGuide guide{whenToMake compositionId carousel{items{slug}}augments{augments{slug}}alternatives{champions{alternative{slug}base{slug}}items{champion{slug}items{slug}}}early{advice formation{...TftFormationFragment}}mid{advice formation{...TftFormationFragment}}video{previewURL videoURL}}}";

export const TftPageInfoFragment = "fragment TftPageInfoFragment on TftInfiniteScrollPageInfo{cursor hasNextPage totalItems}";

export const TftChampionFragment = "fragment TftChampionFragment on TftChampion{slug summons{slug}}";

/**
 * Needs TftChampionFragment in the same document, and is itself needed by TftPositionFragment.
 */
export const TftChampionWithItemsFragment = "fragment TftChampionWithItemsFragment on TftChampionWithItems{champion{...TftChampionFragment}level headlinerSynergy hasAnomaly hasPowerUp items{slug}}";

export const TftPositionFragment = "fragment TftPositionFragment on TftPosition{champion{...TftChampionWithItemsFragment}summon{slug items{slug}}coordinates}";

/**
 * The top of the board chain: formation, position, champion with items, champion. A document that
 * spreads this one has to carry all four.
 */
export const TftFormationFragment = "fragment TftFormationFragment on TftFormation{positions{...TftPositionFragment}coreChampions{...TftPositionFragment}chosen{slug}}";

/**
 * Uses $queue, $patches, $skipBadges, $championLimit and $archetypeLimit without declaring them,
 * as a fragment cannot. Each query that spreads it must declare all five. The single queue is put
 * in brackets where the schema takes a list.
 */
export const TftPreGameProfileFragment = "fragment TftPreGameProfileFragment on TftProfile{info{profileIcon region gameName tagLine}badges(filter:{queues:[$queue]patches:$patches})@skip(if:$skipBadges){metadata{key value}slug}region rank{division tier}stats(filter:{queue:$queue patch:$patches}){champions(limit:$championLimit){items{games name}}archetypes(limit:$archetypeLimit){items{id games formation{synergies{slug style}units{slug}}}}}performance(filters:[{queue:$queue patches:$patches}]){performance{averagePlace games}}}";

export const TftProfileMatchFragment = "fragment TftProfileMatchFragment on TftMatchRegistry{id:matchId placement traits{numUnits slug style tierCurrent tierTotal}units{slug tier items}augments{slug}}";

/**
 * Depends on the enclosing query for $queue, $patches and $matchesFirst, and on
 * TftProfileMatchFragment for the shape of each match.
 */
export const TftProfileMatchHistoryFragment = "fragment TftProfileMatchHistoryFragment on TftProfile{stats(filter:{queue:$queue patch:$patches}){matches(first:$matchesFirst){items{...TftProfileMatchFragment}}}}";

export const TftMatchRegistryTraitFragment = "fragment TftMatchRegistryTraitFragment on TftMatchRegistryTrait{slug numUnits style tierCurrent tierTotal}";

/**
 * Spreads TftPositionFragment directly under formation, so documents with this fragment need no
 * TftFormationFragment.
 */
export const TftCompositionStatsVariantFragment = "fragment TftCompositionStatsVariantFragment on TftMetricsCompositionVariation{avgPlace traits{...TftMatchRegistryTraitFragment}formation{positions{...TftPositionFragment}}}";

/**
 * The level 8 and level 9 variations share one fragment, so a field added there appears in both.
 */
export const TftCompositionStatsFragment = "fragment TftCompositionStatsFragment on TftMetricsCompositionData{id slug top2Traits{trait1Slug trait2Slug}avgPlace tier winRate pickRate top4Rate traits{...TftMatchRegistryTraitFragment}formation{positions{...TftPositionFragment}}details{data{variationLvl8{...TftCompositionStatsVariantFragment}variationLvl9{...TftCompositionStatsVariantFragment}}}}";

/**
 * The document is the query followed by each fragment it reaches, once. GraphQL rejects a missing,
 * duplicate or unused fragment, but their order is free, and the closing brace makes a separator
 * needless. The joining runs when the module loads, so the fragment constants have to be declared
 * above the queries.
 */
export const TftOverlayCommunityCompositionsQueryGql: GqlDocument<TftOverlayCommunityCompositionsQuery, TftOverlayCommunityCompositionsQueryVariables> = "query TftOverlayCommunityCompositionsQuery($filter:TftPublicCompositionsFilter$sort:[TftPublicCompositionsSort!]$size:Int$cursor:String){tft{publicCompositions(filter:$filter sort:$sort first:$size after:$cursor){errors{message}items{...TftCompositionItemBasicFragment}pageInfo{...TftPageInfoFragment}}}}" + TftCompositionItemBasicFragment + TftPageInfoFragment + TftChampionFragment + TftChampionWithItemsFragment + TftPositionFragment + TftFormationFragment;

export const TftOverlayMyCompositionsQueryGql: GqlDocument<TftOverlayMyCompositionsQuery, TftOverlayMyCompositionsQueryVariables> = "query TftOverlayMyCompositionsQuery($filter:TftMyCompositionsFilter$sort:[TftMyCompositionsSort!]$size:Int$cursor:String){tft{myCompositions(filter:$filter sort:$sort first:$size after:$cursor){items{...TftCompositionItemBasicFragment}pageInfo{...TftPageInfoFragment}}}}" + TftCompositionItemBasicFragment + TftPageInfoFragment + TftChampionFragment + TftChampionWithItemsFragment + TftPositionFragment + TftFormationFragment;

/**
 * The composition fragment is spread three times but appended once, since a spread only refers to
 * the definition by name.
 */
export const TftOverlayDynamicDataQueryGql: GqlDocument<TftOverlayDynamicDataQuery, TftOverlayDynamicDataQueryVariables> = "query TftOverlayDynamicDataQuery($communityCompsFilter:TftPublicCompositionsFilter$communityCompsSort:[TftPublicCompositionsSort!]$communityCompsSize:Int$communityCompsCursor:String$metaCompsFilter:TftMetaCompositionsFilter$metaCompsSort:[TftMetaCompositionsSort!]$metaCompsSize:Int$metaCompsCursor:String$myCompsFilter:TftMyCompositionsFilter$myCompsSort:[TftMyCompositionsSort!]$myCompsSize:Int$myCompsCursor:String$topChampionsPerItemFilter:TftTopChampionsPerItemFilter$metricsItemsFilter:TftMetricsFilter){tft{metrics{topChampionsPerItem(filter:$topChampionsPerItemFilter){item{slug}champions{slug}}items(filter:$metricsItemsFilter){slug tier avgPlacement}}publicCompositions(filter:$communityCompsFilter sort:$communityCompsSort first:$communityCompsSize after:$communityCompsCursor){errors{message}items{...TftCompositionItemBasicFragment}pageInfo{...TftPageInfoFragment}}metaCompositions(filter:$metaCompsFilter sort:$metaCompsSort first:$metaCompsSize after:$metaCompsCursor){errors{message}items{...TftCompositionItemBasicFragment}pageInfo{...TftPageInfoFragment}}myCompositions(filter:$myCompsFilter sort:$myCompsSort first:$myCompsSize after:$myCompsCursor){items{...TftCompositionItemBasicFragment}pageInfo{...TftPageInfoFragment}errors{message}}}}" + TftCompositionItemBasicFragment + TftPageInfoFragment + TftChampionFragment + TftChampionWithItemsFragment + TftPositionFragment + TftFormationFragment;

/**
 * The aliases are required: GraphQL does not allow the same field twice with different arguments
 * under one name. TftPageInfoFragment is left off because nothing here spreads it.
 */
export const TftOverlayRecommendedCompositionsQueryGql: GqlDocument<TftOverlayRecommendedCompositionsQuery, TftOverlayRecommendedCompositionsQueryVariables> = "query TftOverlayRecommendedCompositionsQuery($championsFilter:TftRecommendedCompositionsFilter!$augmentsFilter:TftRecommendedCompositionsFilter!){tft{recommendedCompositionsByChampions:recommendedCompositions(filter:$championsFilter){items{...TftCompositionItemBasicFragment}}recommendedCompositionsByAugments:recommendedCompositions(filter:$augmentsFilter){items{...TftCompositionItemBasicFragment}}}}" + TftCompositionItemBasicFragment + TftChampionFragment + TftChampionWithItemsFragment + TftPositionFragment + TftFormationFragment;

/**
 * The type annotation ties the text to its result and variables, but the compiler does not read
 * the string. A changed default or field must therefore be made in the .graphql source, so that
 * text and types stay in step.
 */
export const TftOverlayPregameDataQueryGql: GqlDocument<TftOverlayPregameDataQuery, TftOverlayPregameDataQueryVariables> = "query TftOverlayPregameDataQuery($filter:[TftProfileFilter!]$queue:TftQueue!$patches:[String!]$skipBadges:Boolean!$championLimit:Int=3$archetypeLimit:Int=20){tft{profile(filter:$filter){profile{...TftPreGameProfileFragment}error{message}}}}" + TftPreGameProfileFragment;

/**
 * The variables $queue, $patches and $matchesFirst are used only inside the history fragment, yet
 * they have to be declared here, on the operation.
 */
export const TftOverlayMatchHistoryQueryGql: GqlDocument<TftOverlayMatchHistoryQuery, TftOverlayMatchHistoryQueryVariables> = "query TftOverlayMatchHistoryQuery($filter:[TftProfileFilter!]$queue:TftQueue!$patches:[String!]$matchesFirst:Int=7){tft{profile(filter:$filter){profile{...TftProfileMatchHistoryFragment}error{message}}}}" + TftProfileMatchFragment + TftProfileMatchHistoryFragment;

/**
 * The filter object is built in the query from three separate variables, so callers pass the set,
 * tiers and limit flat. Without a compositionLimit, 20 is sent as the limit.
 */
export const TftOverlayCurrentSummonerSpecificDataQueryGql: GqlDocument<TftOverlayCurrentSummonerSpecificDataQuery, TftOverlayCurrentSummonerSpecificDataQueryVariables> = "query TftOverlayCurrentSummonerSpecificDataQuery($compositionsRanks:[TftTier!]!$currentSet:TftSet!$compositionLimit:Int=20){tft{metrics{compositions{list(filter:{set:$currentSet tiers:$compositionsRanks limit:$compositionLimit}){data{...TftCompositionStatsFragment}errors{message}}}}}}" + TftChampionFragment + TftChampionWithItemsFragment + TftPositionFragment + TftMatchRegistryTraitFragment + TftCompositionStatsVariantFragment + TftCompositionStatsFragment;
