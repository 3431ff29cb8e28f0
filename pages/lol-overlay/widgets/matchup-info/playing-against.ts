import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { findBySlug } from '@corvantile/corv-shared/common/utils/data';
import type { GeneralMatchData } from '@corvantile/game-lol/overlay/widget-data';
import { getPlayingAgainstChampionOptions } from '@corvantile/game-lol/rules/champions/matchup-advice';
import { type Dict, lookUp, type SlugAndName } from '@corvantile/game-lol/rules/content';

export interface PlayingAgainst {
  /** The enemies about whom there is advice. */
  options: SlugAndName[];
  enemy: SlugAndName;
  advices: string[];
}

/**
 * The advice against the wanted enemy; without any, against the lane opponent or whoever comes first. Tips for the
 * very pair in these roles beat what holds for anybody who meets that champion.
 */
export function findPlayingAgainst(
  match: GeneralMatchData,
  champions: Dict<SlugAndName>,
  wantedSlug: Nullable<string>,
): PlayingAgainst | null {
  const roleOf = (slug: string) => match.enemyTeamRoleByChampionSlugMap[slug];
  const tips = match.matchupTipsByEnemyChampionAndRole?.filter(
    (tip) => tip.rolename === match.currentPlayerRole && tip.enemyRolename === roleOf(tip.enemyChampionSlug),
  );
  const general = match.winLaneAdvicesByEnemyChampionAndRole;
  const slugs = getPlayingAgainstChampionOptions(tips, general)?.map((slug) => slug.toLowerCase());
  const options = lookUp([...new Set(slugs)], champions).map(({ slug, name }) => ({ slug, name }));
  const enemy = findBySlug(wantedSlug, options) ?? findBySlug(laneOpponentOf(match), options) ?? options[0];
  if (!enemy) return null;

  const isEnemy = (slug: string) => slug.toLowerCase() === enemy.slug;
  const aboutEnemy = general?.filter(({ championSlug }) => isEnemy(championSlug));
  const record =
    tips?.find(({ enemyChampionSlug }) => isEnemy(enemyChampionSlug)) ??
    aboutEnemy?.find(({ rolename, championSlug }) => rolename === roleOf(championSlug)) ??
    aboutEnemy?.[0];
  return record ? { options, enemy, advices: record.advices } : null;
}

/**
 * The selected champion, else the lane opponent's, else the player's own. One that is newer than the content must not
 * keep the others from the player.
 */
export function findShownChampion<Champion>(
  match: GeneralMatchData,
  champions: Dict<Champion>,
  selectedSlug: Nullable<string>,
): Champion | undefined {
  const others = [...(match.enemiesSummonersMatchInfo ?? []), ...(match.alliesSummonersMatchInfo ?? [])];
  const slugs = [
    selectedSlug,
    laneOpponentOf(match),
    match.currentPlayerChampionSlug,
    ...others.map(({ champion }) => champion?.slug),
  ];
  return lookUp(
    slugs.flatMap((slug) => slug?.toLowerCase() ?? []),
    champions,
  )[0];
}

/** The champion's slug, in lower case as the page's dictionary has it. */
export function laneOpponentOf(match: GeneralMatchData): string | undefined {
  return match.currentPlayerRoleOpponent?.champion?.slug.toLowerCase();
}
