// The paths of the web app's LoL pages, in the current language. All but the query is in lower case.

import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { AppPath } from '@corvantile/corv-shared/common/types/url';
import { type QueryParams, stringifyQuery } from '@corvantile/corv-shared/common/utils/query-string';
import { formatUrlRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { buildPath } from '@corvantile/corv-shared/common/utils/url';
import type { Rolename } from '../api/dynamic/enums.generated';
import { TierListPageSection } from '../format/tier-list-page';
import { ChampionPageSection, ProfilePageSection } from '../types/web-pages';

/**
 * Null, undefined and an empty object all lead to a path without a question mark.
 */
type Query = Nullable<QueryParams>;

export function genHomePagePath(): string {
  return buildPath(AppPath.LOL_ROOT);
}

export function genChampionsListPagePath(query?: Query): string {
  return withQuery(buildPath(AppPath.LOL_CHAMPIONS_LIST), query);
}

export function genChampionPath(
  slug: string,
  section: ChampionPageSection = ChampionPageSection.BUILDS,
  query?: Query,
  role?: Nullable<Rolename>,
  vsChampion?: Nullable<string>,
): string {
  // Parameters that are null or undefined leave out their segment: Ahri against Zed without a role
  // gives `/lol/champions/ahri/build/vs-zed`.
  const params = {
    champion: slug,
    section,
    championRole: role,
    vsChampion: vsChampion && `vs-${vsChampion}`,
  };
  // The query is added after `buildPath` has lowered the case, so `rank=GoldPlus` keeps its
  // capitals.
  return withQuery(buildPath(AppPath.LOL_CHAMPION_PAGE_CONTENT, params), query);
}

/** This page reads a list as one key with commas between the values. */
export function genItemsPath(query?: Query): string {
  // The tags AD and crit become `AD,crit`. An empty list, or one of nothing but missing values,
  // joins to an empty string and turns into undefined, which drops the key from the query.
  const joined = Object.entries(query ?? {}).map(([key, value]) => [
    key,
    Array.isArray(value) ? value.filter(isDef).join(',') || undefined : value,
  ]);
  return withQuery(buildPath(AppPath.LOL_GAME_ITEMS_PAGE), Object.fromEntries(joined) as QueryParams);
}

/** The low-elo list is the page's default and has no segment. */
export function genTierListPath(
  pageSection: TierListPageSection = TierListPageSection.LOW_ELO,
  rolename?: Nullable<Rolename>,
  query?: Query,
): string {
  // A null section is left out, so `low-elo` with ADC gives `/lol/tier-list/adc` while `high-elo`
  // keeps its segment.
  const section = pageSection === TierListPageSection.LOW_ELO ? null : pageSection;
  return withQuery(buildPath(AppPath.LOL_TIERS_LIST, { section, role: rolename }), query);
}

export function genLolProfilePath(): string {
  return buildPath(AppPath.LOL_PROFILE_ROOT);
}

export function genProfilePath(
  region: string,
  gameName: string,
  tagLine: string,
  section: ProfilePageSection = ProfilePageSection.Overview,
  query?: Query,
): string {
  // Encoded before it enters the path: a slash in a name would otherwise start a new segment, and
  // a question mark the query.
  const urlRiotId = encodeRiotId(gameName, tagLine);
  return withQuery(buildPath(AppPath.LOL_PROFILE_SUMMONER_PAGE, { region, urlRiotId, section }), query);
}

export function genProfilePathByUsername(
  username: string,
  section: ProfilePageSection = ProfilePageSection.Overview,
  query?: Query,
): string {
  // The username goes to `buildPath` as given, without the encoding that a Riot ID gets in
  // `genProfilePath`.
  return withQuery(buildPath(AppPath.LOL_MULTI_GAME_PROFILE_STATS_PAGE, { username, section }), query);
}

/** The Riot ID goes in unencoded. */
export function genPostGameWebPath(
  region: string,
  gameName: string,
  tagLine: string,
  matchId: string | number,
  section?: Nullable<string>,
): string {
  // Name and tag are joined by a hyphen and lowered with the rest of the path: A and B give `a-b`,
  // match NA1_7 gives `na1_7`.
  const urlRiotId = formatUrlRiotId(gameName, tagLine);
  return buildPath(AppPath.LOL_POST_GAME_WEB, { region, urlRiotId, matchId, section });
}

export function genHighlightsManagerPath(section?: Nullable<string>, query?: Query): string {
  // Without a section the path ends at the manager itself.
  return withQuery(buildPath(AppPath.LOL_HIGHLIGHTS_MANAGER_DESKTOP, { section }), query);
}

export function genVideoHighlightPath(
  region: string,
  gameName: string,
  tagLine: string,
  highlightId: string,
): string {
  // Encoded as in `genProfilePath`, unlike the post-game path.
  const urlRiotId = encodeRiotId(gameName, tagLine);
  return buildPath(AppPath.LOL_HIGHLIGHT_DETAILS_PAGE, { region, urlRiotId, highlightId });
}

export function genVrxPathRootPath(): string {
  return buildPath(AppPath.LOL_VRX_ROOT);
}

/** The Riot ID goes in unencoded. */
export function genVrxPath(region: string, gameName: string, tagLine: string, query?: Query): string {
  // A space in the name stays a space in the result, so a caller that needs an encoded address has
  // to encode it.
  const urlRiotId = formatUrlRiotId(gameName, tagLine);
  return withQuery(buildPath(AppPath.LOL_VRX_SUMMONER_PAGE, { region, urlRiotId }), query);
}

export function genLpVrxPath(query?: Query): string {
  return withQuery(buildPath(AppPath.LOL_LP_VRX), query);
}

export function buildLolLiveCompanionSetupFinishedRoute(): string {
  return buildPath(AppPath.LOL_LIVE_COMPANION_SETUP_FINISHED);
}

/**
 * Encodes name, hyphen and tag as one segment. `toWellFormed` puts U+FFFD in place of a lone
 * surrogate, so such a name still gives a path, though not one that leads back to the exact name.
 */
function encodeRiotId(gameName: string, tagLine: string): string {
  // Half of a surrogate pair would make the encoder throw.
  return encodeURIComponent(formatUrlRiotId(gameName, tagLine).toWellFormed());
}

function withQuery(path: string, query: Query): string {
  // An empty search string adds nothing, not even the question mark. `path` must not have a query
  // yet, or there would be two question marks.
  const search = stringifyQuery(query ?? {});
  return search ? `${path}?${search}` : path;
}
