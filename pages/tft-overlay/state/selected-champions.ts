import { useSelectedCompositionStats } from './players';
import { useSelectedComposition } from './set-data';

/** Who plays in the chosen composition, whether it is a guide or known only from the statistics. */
export function useSelectedChampions() {
  const [guide, stats] = [useSelectedComposition(), useSelectedCompositionStats()];
  return {
    slug: guide?.slug ?? stats?.slug,
    name: guide?.name ?? stats?.name,
    carryChampions: guide?.carryChampions ?? stats?.carryChampions,
    compChampions: guide?.compChampions ?? stats?.champions,
  };
}
