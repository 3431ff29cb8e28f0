import type { TftConnectedChampion } from '@corvantile/game-tft/rules/champions';
import type { CompChampion } from '@corvantile/game-tft/rules/compositions/formation';
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import type { ItemRef } from '@corvantile/kit/tft/records';
import type { ReactNode } from 'react';

/** A champion's tooltip names the items that it holds in this one composition. */
export interface CompTooltips {
  renderChampionTooltip?: (champion: TftConnectedChampion & Pick<CompChampion, 'carryItems'>) => ReactNode;
  renderItemTooltip?: (item: ItemRef) => ReactNode;
}

/** Pass the same function each time: another one has every card drawn anew. */
export type GetChampionTooltips = (
  comp: Pick<TeamComposition, 'compChampions' | 'championsWithAlternativeItems'>,
) => CompTooltips;
