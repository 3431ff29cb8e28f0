import { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';

/** The tier "M" marks the compositions that were made for the anniversary's own mode. There they lead. */
export function orderMetaCompositions<Comp extends { tier?: Nullable<string> }>(
  compositions: readonly Comp[],
  queue: Nullable<string>,
): readonly Comp[] {
  if (queue !== GameQueueType.TFT_FIVE_YEAR_ANNIVERSARY) return compositions;
  const isForMode = ({ tier }: Comp) => Number(tier?.toUpperCase() === 'M');
  return compositions.toSorted((a, b) => isForMode(b) - isForMode(a));
}
