// The paths of the web app's TFT pages, in the current language. The default set has no segment.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { AppPath } from '@corvantile/corv-shared/common/types/url';
import { omitNullable } from '@corvantile/corv-shared/common/utils/object';
import {
  makePathWithQueryParams,
  type QueryParams,
  stringifyQuery,
} from '@corvantile/corv-shared/common/utils/query-string';
import { formatUrlRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { buildPath } from '@corvantile/corv-shared/common/utils/url';
import { pathInSet } from '../format/paths';
import { CompositionsPageSection } from '../types/compositions';
import { DEFAULT_GAME_SET, type GameSet } from '../types/game-set';
import { ProfilePageSection } from '../types/profile-page';
import { SynergiesPageSection } from '../types/set-content';

/**
 * Null and undefined both stand for the default set, so callers can pass on a set they may not
 * have.
 */
type SetOrDefault = Nullable<GameSet>;
type Query = Nullable<QueryParams>;

/**
 * Names the bare boolean that `pathInSet` and `buildPath` take as their last argument. It is
 * passed for paths that carry ids, composition slugs or the encoded state.
 */
const KEEP_CASE = true;

/** An empty record still gives the question mark. */
function withQuery(path: string, query: Query): string {
  // Only null and undefined skip the question mark here, since any object is truthy.
  return query ? `${path}?${stringifyQuery(query)}` : path;
}

/**
 * A null query passes through as it is, so `withQuery` still gives the bare path. Only a real
 * record reaches `omitNullable`.
 */
const withoutNulls = (query: Query) => query && omitNullable(query);

/** Only a filter that is set gives a query. */
const withFilters = (path: string, filters: Query) => makePathWithQueryParams(path, filters ?? {});

/**
 * Binds the template once, when the module loads, and leaves the set to each call. Leaving the set
 * out is the same as asking for the default set.
 */
const page = (template: string) => (set?: SetOrDefault) => pathInSet(template, set);
/**
 * As `page`, with the filters as a second argument. Callers that want filters in the default set
 * pass null or undefined first.
 */
const filteredPage = (template: string) => (set?: SetOrDefault, filters?: Query) =>
  withFilters(pathInSet(template, set), filters);

// A set's content

export const genTftRootPath = page(AppPath.TFT_SET_ROOT);
export const genSynergiesRootPath = page(AppPath.TFT_SYNERGIES_ROOT);
export const genAnomaliesPath = page(AppPath.TFT_ANOMALIES_PAGE);
export const genPowerUpsPath = page(AppPath.TFT_POWER_UPS_PAGE);
export const genUnlockablesPath = page(AppPath.TFT_UNLOCKABLES_PAGE);
export const genSpaceGodsPath = page(AppPath.TFT_SPACE_GODS_PAGE);
export const genWispsPath = page(AppPath.TFT_WISPS_PAGE);
export const genPortalsPath = page(AppPath.TFT_PORTALS_PAGE);
export const genLittleLegendsPath = page(AppPath.TFT_LEGENDS_PAGE);
export const genEncountersPath = page(AppPath.TFT_ENCOUNTERS_PAGE);
export const genCharmsPath = page(AppPath.TFT_CHARMS_PAGE);
export const genChampionsListPath = filteredPage(AppPath.TFT_CHAMPIONS_LIST);

export function genTftChampionPath(set: SetOrDefault, championSlug: string): string {
  return pathInSet(AppPath.TFT_CHAMPION, set, { championSlug });
}

/**
 * The same function under a second name, so a change to its parameters reaches the callers of
 * both.
 */
export const genChampionPath = genTftChampionPath;

/**
 * The section comes before the filters, so a call with filters alone must still fill the second
 * place, as in `genItemsPath(set, null, filters)`.
 */
export function genItemsPath(set?: SetOrDefault, section?: Nullable<string>, filters?: Query): string {
  return withFilters(pathInSet(AppPath.TFT_ITEMS, set, { section }), filters);
}

export function getHextechAugmentsPath(set?: SetOrDefault, selectedTier?: Nullable<string>): string {
  // A missing or empty tier gives the path alone, and a tier of `2` adds `?tier=2`.
  return pathInSet(AppPath.TFT_AUGMENTS, set) + (selectedTier ? `?tier=${selectedTier}` : '');
}

/**
 * The default section applies only when the argument is undefined, and the type does not admit
 * null.
 */
export function genSynergiesPath(
  set?: SetOrDefault,
  section: SynergiesPageSection = SynergiesPageSection.ORIGINS,
): string {
  return pathInSet(AppPath.TFT_SYNERGIES_PAGE, set, { section });
}

export function genNewSetReleaseNotesPath(): string {
  return buildPath(AppPath.TFT_NEW_SET_RELEASE);
}

// Tier lists

export const getTierListPath = page(AppPath.TFT_TIER_LIST_ROOT);
export const genTierListCompositionsPath = filteredPage(AppPath.TFT_TIER_LIST_COMPOSITIONS);
export const genTierListChampionsPath = filteredPage(AppPath.TFT_TIER_LIST_CHAMPIONS);
export const genTierListItemsPath = filteredPage(AppPath.TFT_TIER_LIST_ITEMS);
export const genTierListTraitsPath = filteredPage(AppPath.TFT_TIER_LIST_TRAITS);
export const genTierListHeadlinersPath = filteredPage(AppPath.TFT_TIER_LIST_HEADLINERS);
export const genTierListAugmentsPath = filteredPage(AppPath.TFT_TIER_LIST_AUGMENTS);

// Compositions

export const generateMyTeamCompsListPath = page(AppPath.TFT_MY_COMPOSITIONS);

/**
 * The key type admits null and undefined so that `get` can take an optional section directly.
 * Neither has an entry.
 */
const COMPOSITION_LISTS = new Map<Nullable<string>, string>([
  [CompositionsPageSection.My, AppPath.TFT_MY_COMPOSITIONS],
  [CompositionsPageSection.Stats, AppPath.TFT_COMPOSITIONS_STATS],
  [CompositionsPageSection.Community, AppPath.TFT_COMMUNITY_COMPOSITIONS],
]);

export function generateCompositionsPath(
  set?: SetOrDefault,
  section?: Nullable<CompositionsPageSection>,
  query?: Query,
): string {
  // The meta list is the fallback for a null or undefined section and for any section without an
  // entry above. A new section shows the meta list until it is added to the map.
  const template = COMPOSITION_LISTS.get(section) ?? AppPath.TFT_META_TEAM_COMPOSITIONS;
  // Entries that are null are dropped before the query is written, so callers can pass optional
  // values without testing them.
  return withQuery(pathInSet(template, set), withoutNulls(query));
}

export function genCompGuidePagePath(compositionSlug: string, set?: SetOrDefault): string {
  return pathInSet(AppPath.TFT_COMPOSITION_GUIDE, set, { compositionSlug }, KEEP_CASE);
}

/**
 * Unlike `generateCompositionsPath`, this hands the query on as it is, null entries included.
 */
export function generateTeamCompositionBuilderPath(set: SetOrDefault, query?: Query): string {
  return withQuery(pathInSet(AppPath.TFT_TEAM_COMPS_BUILDER, set), query);
}

/**
 * Takes no set and goes straight to `buildPath`, since the composition is found by its id alone.
 */
export function generateMyCompositionBuilderPath(params: { id: string }, query?: Query): string {
  return withQuery(buildPath(AppPath.TFT_MY_COMPS_BUILDER, params, KEEP_CASE), query);
}

/** Names the set even when it is the default. */
export function generateCompositionGuideWizardPath(params: {
  /**
   * Required and not nullable, because nothing below replaces a missing set with the default.
   */
  set: GameSet;
  compsId: string;
  step: string | number;
}): string {
  // `buildPath` in place of `pathInSet` is what keeps the default set's segment in this path.
  return buildPath(AppPath.TFT_COMPOSITION_GUIDE_WIZARD, params, KEEP_CASE);
}

/** Names the set even when it is the default. */
export function generateNewCompositionGuideWizardPath(
  set: SetOrDefault,
  { state }: { state: string },
): string {
  // `encodeURIComponent` throws on a lone surrogate, so `toWellFormed` first replaces it with
  // U+FFFD. The encoding keeps the state within one segment: `a/b` becomes `a%2Fb`.
  const params = { set: set ?? DEFAULT_GAME_SET, state: encodeURIComponent(state.toWellFormed()) };
  return buildPath(AppPath.TFT_NEW_COMPOSITION_GUIDE_WIZARD, params, KEEP_CASE);
}

// Players

export function genProfilePath(
  region: string,
  gameName: Nullable<string>,
  tagLine: Nullable<string>,
  section: ProfilePageSection = ProfilePageSection.Overview,
  query?: Query,
): string {
  // Needs both halves of the Riot ID. If either is missing or empty, the `&&` chain stops there
  // and that falsy value goes to `buildPath` in place of a formatted name.
  const urlRiotId = gameName && tagLine && formatUrlRiotId(gameName, tagLine);
  return withQuery(buildPath(AppPath.TFT_SUMMONER_PAGE, { region, urlRiotId, section }), query);
}

export function genMgpProfilePath(
  username: string,
  section: ProfilePageSection = ProfilePageSection.Overview,
  query?: Query,
): string {
  return withQuery(buildPath(AppPath.TFT_MULTI_GAME_PROFILE_STATS_PAGE, { username, section }), query);
}

export function genProfileRootPath(query?: Query): string {
  return withQuery(buildPath(AppPath.TFT_PROFILE_ROOT), query);
}

export function genLiveCompanionPagePath(query?: Query): string {
  // Null entries are dropped here, while the profile paths above pass their query on unchanged.
  return withQuery(buildPath(AppPath.TFT_LIVE_COMPANION), withoutNulls(query));
}
