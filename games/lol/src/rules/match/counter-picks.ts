/*
 * Turns the raw win and loss counts of a champion's opponents into ranked lists by role. Each
 * option is first checked and joined with its champion's name, then the picks are sorted, grouped
 * and their games added up. `summarizeGames` does the counting for each option and can be used for
 * any record with wins and losses.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { calcWinRate } from '@corvantile/corv-shared/common/utils/math';
import { numberComparator, sortBy } from '@corvantile/corv-shared/common/utils/sorting';
import type { Rolename } from '../../api/dynamic/enums.generated';
import type { ChampionCounterOptionFragment } from '../../api/dynamic/operations.generated';
import type { Dict, SlugAndName } from '../content';
import { isRolename } from './roles';

export interface ChampionCounterPick {
  rolename: Rolename;
  champion: SlugAndName;
  gamesAmount: number;
  /** In percent. */
  winRate: number;
}

export interface ChampionCounterPicksByRole {
  rolename: Rolename;
  gamesAmount: number;
  champions: ChampionCounterPick[];
}

/** The role with the most games first; within a role the highest win rate. */
export function mapChampionCounterPicks(
  options: readonly ChampionCounterOptionFragment[],
  championDataBySlug: Dict<SlugAndName>,
): ChampionCounterPicksByRole[] {
  const picks = options.flatMap((option) => toCounterPick(option, championDataBySlug) ?? []);
  // Sorting has to come before grouping: `Map.groupBy` keeps the order of its input, so every
  // group comes out with its best win rate first.
  const bestFirst = sortBy(picks, ({ winRate }) => winRate, numberComparator);
  const groups = [...Map.groupBy(bestFirst, ({ rolename }) => rolename)].map(([rolename, champions]) => ({
    rolename,
    gamesAmount: champions.reduce((sum, { gamesAmount }) => sum + gamesAmount, 0),
    champions,
  }));
  return sortBy(groups, ({ gamesAmount }) => gamesAmount, numberComparator);
}

function toCounterPick(
  { matchupSlug, matchupRole, counterMetrics }: ChampionCounterOptionFragment,
  championDataBySlug: Dict<SlugAndName>,
): ChampionCounterPick | null {
  const champion = championDataBySlug[matchupSlug ?? ''];
  const { gameCount, winRate } = summarizeGames(counterMetrics ?? {});
  // Options without games are left out, as are those whose champion isn't in the dictionary. The
  // role UNKNOWN is a member of the enum and so passes.
  if (!champion || !isRolename(matchupRole) || gameCount <= 0) return null;
  return {
    rolename: matchupRole,
    champion: { slug: champion.slug, name: champion.name },
    gamesAmount: gameCount,
    winRate,
  };
}

export interface GamesSummary {
  gameCount: number;
  /** In percent. */
  winRate: number;
}

/**
 * A missing count is taken as 0. With 6 wins and 2 losses this gives 8 games and 75 percent.
 */
export function summarizeGames(record: { wins?: Nullable<number>; looses?: Nullable<number> }): GamesSummary {
  const wins = record.wins ?? 0;
  const losses = record.looses ?? 0;
  return { gameCount: wins + losses, winRate: calcWinRate(wins, losses) };
}
