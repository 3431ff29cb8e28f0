/*
 * Builds the companion's advice blocks from one state: matchups, the player's win rates against
 * enemies, and the Arena lists. A list that is missing or empty makes its block null, so the
 * result can hold nulls that the caller has to filter out.
 */
import type { LcArenaSynergy, LcState } from '@corvantile/game-lol/live-companion/lc-state';
import { block, chip, percent } from './pieces';

/** What to pick, and how to play against the enemies. */
export function advice(state: LcState) {
  const { player, matchupInsights, arenaChampionsList, arenaAllyChampionSynergies, arenaTopSynergies } =
    state;
  // Serves both Arena pair lists; a pair without stats shows a dash for its figure.
  const pair = ({ slug, synergySlug, stats }: LcArenaSynergy) =>
    chip([slug, synergySlug], percent(stats?.winRate));
  return [
    block(
      'lc-matchups',
      'Playing against',
      player.playingAgainst?.map(({ vsChampion, matchups, championWinLaneAdvices }) => {
        // Matchups and single advices count alike: 2 matchups and lanes with 3 and 1 advices give
        // "6 tips".
        const tips =
          matchups.length + (championWinLaneAdvices?.flatMap(({ advices }) => advices ?? []).length ?? 0);
        return chip([vsChampion], `${tips} tips`);
      }),
    ),
    block(
      'lc-insights',
      'Your win rate against',
      matchupInsights?.enemies?.map(({ championSlug, delta }) =>
        chip([championSlug], `${delta > 0 ? '+' : ''}${percent(delta)}`),
      ),
    ),
    block(
      'lc-arena-champions',
      'Best in Arena',
      arenaChampionsList?.map(({ slug, stats }) => chip([slug], percent(stats?.winRate))),
    ),
    block('lc-arena-partner', 'Best with your partner', arenaAllyChampionSynergies?.map(pair)),
    block('lc-arena-pairs', 'Best pairs', arenaTopSynergies?.map(pair)),
  ];
}
