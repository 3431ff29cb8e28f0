// What to play where the shop or the items don't allow the composition as it stands.

import type { TftConnectedChampion } from '@corvantile/game-tft/rules/champions';
import type { ChampionsOption, ChampionWithItems } from '@corvantile/game-tft/rules/compositions/guide';
import { TftChampionCard } from '@corvantile/kit/tft/champion-card';
import type { CompTooltipRenderers } from '../tooltips/tooltip-renderers';
import { RightArrow } from './pieces';
import styles from './detail.module.css';

interface Props {
  gameSet: string;
  tooltips: CompTooltipRenderers;
}

/**
 * The card settings that both lists share. `as const` keeps 'bottom' a literal, where it would
 * otherwise widen to `string`. The lists spread the result before their own props, so they can
 * override a setting.
 */
const cardOf = ({ gameSet, tooltips }: Props) =>
  ({
    gameSet,
    imageSize: 40,
    tooltipPlacement: 'bottom',
    renderTooltip: tooltips.renderForAlternativeChampion,
  }) as const;

/**
 * The items shown are the champion's `carryItems`, each with its own tooltip.
 */
export function AlternativeItemsList({
  champions,
  ...props
}: Props & { champions: readonly ChampionWithItems[] }) {
  // The place is the key, so the same champion can be listed twice with different items.
  return (
    <div className={styles.alternativeItems}>
      {champions.map((champion, place) => (
        <TftChampionCard
          key={place}
          {...cardOf(props)}
          champion={champion}
          items={champion.carryItems}
          renderItemTooltip={props.tooltips.renderForItem}
        />
      ))}
    </div>
  );
}

/**
 * Draws each option as a chain: the champions to replace, an arrow, and those that take their
 * place.
 */
export function AlternativeChampionsList({
  options,
  ...props
}: Props & { options: readonly ChampionsOption[] }) {
  // An option with an empty side is skipped, as its arrow would lead from or to nothing. Places
  // are counted after the filter: if the second of three options is dropped, the others get the
  // keys 0 and 1.
  return (
    <div className={styles.swaps}>
      {options
        .filter(({ fromChampions, toChampions }) => fromChampions.length > 0 && toChampions.length > 0)
        .map(({ fromChampions, toChampions }, place) => (
          <div key={place} className={styles.chain}>
            <ChampionIconsRow champions={fromChampions} {...props} />
            <RightArrow />
            <ChampionIconsRow champions={toChampions} {...props} />
          </div>
        ))}
    </div>
  );
}

/**
 * Items are hidden here because a swap is about the champions alone. The settings still come from
 * `cardOf`, so the champion tooltips are the same as in the list of items.
 */
function ChampionIconsRow({ champions, ...props }: Props & { champions: readonly TftConnectedChampion[] }) {
  return (
    <div className={styles.overlapping}>
      {champions.map((champion, place) => (
        <TftChampionCard key={place} {...cardOf(props)} champion={champion} showItemsOnIcon={false} />
      ))}
    </div>
  );
}
