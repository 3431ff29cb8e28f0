import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';

const MOST_HIGHLIGHTS = 5;
/** So many places go first to the best clips, or, in a match without a good one, to the worst. */
const LEADING_PLACES = 3;

interface Candidate {
  startTime: number;
  score?: Nullable<number>;
}

/** At most five, in the order of the match: the best, and beside them the worst, to learn from. */
export function pickFinalHighlights<Clip extends Candidate>(highlights: readonly Clip[]): Clip[] {
  const scored = highlights.filter((clip): clip is Clip & { score: number } => isDef(clip.score));
  const bestFirst = scored.filter(({ score }) => score >= 0).sort((a, b) => b.score - a.score);
  const worstFirst = scored.filter(({ score }) => score < 0).sort((a, b) => a.score - b.score);
  return pickHighlights(bestFirst, worstFirst).sort((a, b) => a.startTime - b.startTime);
}

function pickHighlights<Clip>(bestFirst: Clip[], worstFirst: Clip[]): Clip[] {
  if (bestFirst.length === 0) {
    const mildest = worstFirst.slice(LEADING_PLACES).slice(LEADING_PLACES - MOST_HIGHLIGHTS);
    return [...worstFirst.slice(0, LEADING_PLACES), ...mildest];
  }
  const best = bestFirst.slice(0, Math.max(LEADING_PLACES, MOST_HIGHLIGHTS - worstFirst.length));
  return [...best, ...worstFirst.slice(0, MOST_HIGHLIGHTS - best.length)];
}
