/*
 * Holds the patches, the KDA figures and the paging that the backends share.
 */
import { figure } from '../../backends/invented-figures';

/** Oldest first. */
export const PATCHES = ['26.22', '26.23', '26.24'];
export const PATCH = PATCHES.at(-1)!;

export const kdaOf = (subject: string) => ({
  kills: figure(`${subject} kills`, 3, 9),
  deaths: figure(`${subject} deaths`, 3, 7),
  assists: figure(`${subject} assists`, 4, 12),
});

export interface Page {
  top?: number | null;
  skip?: number | null;
}

export function pageOf<Entry>(list: readonly Entry[], { top, skip }: Page = {}): Entry[] {
  // Skips before it takes: `skip` 2 and `top` 3 give entries 2 to 4. Without `top` the rest
  // follows; 0 gives none.
  return list.slice(skip ?? 0).slice(0, top ?? undefined);
}
