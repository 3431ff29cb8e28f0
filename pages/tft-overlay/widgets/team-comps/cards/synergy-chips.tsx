/*
 * Draws a composition's synergies as chips, each an icon with the number of units that count
 * towards it. The row puts every chip into a `SynergyTooltipWrapper`, which decides whether there
 * is a tooltip. The chip can also stand alone, as it passes any handlers it gets to its own
 * element.
 */
import { genSynergyColor } from '@corvantile/game-tft/rules/synergies';
import { Icon } from '@corvantile/kit/images/icon';
import { tftSynergyIcon } from '@corvantile/kit/tft/addresses';
import { cx } from '@corvantile/kit/theme/cx';
import type { DOMAttributes } from 'react';
import type { CardSynergy } from '../../../compositions/stats';
import { SynergyTooltipWrapper } from './synergy-tooltip-wrapper';
import styles from './synergy-chips.module.css';

/** One line; a chip that does not fit in it is not shown. */
export function CompSynergiesRow({ gameSet, entries }: { gameSet: string; entries: readonly CardSynergy[] }) {
  // The slug is the key, so a synergy may occur only once in `entries`.
  return (
    <div className={styles.row}>
      {entries.map((entry) => (
        <SynergyTooltipWrapper key={entry.synergy.slug} gameSet={gameSet} synergy={entry.synergy}>
          <SynergyCountChip gameSet={gameSet} {...entry} />
        </SynergyTooltipWrapper>
      ))}
    </div>
  );
}

/** In the colour of the highest bonus that the count reaches. */
export function SynergyCountChip({
  gameSet,
  count,
  synergy,
  isHeadlinerSynergy,
  ...handlers
}: CardSynergy & DOMAttributes<Element> & { gameSet: string }) {
  // `handlers` are spread last, so an attribute passed in would win over the chip's own of the
  // same name.
  return (
    <span
      className={cx(styles.chip, isHeadlinerSynergy && styles.headliner)}
      data-color={genSynergyColor(count, synergy.bonuses)}
      {...handlers}
    >
      <Icon src={tftSynergyIcon(gameSet, synergy.slug)} alt={synergy.name} />
      <span className={styles.count}>{count}</span>
    </span>
  );
}
