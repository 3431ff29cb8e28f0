/*
 * Draws a composition's synergies as a row of count badges, in the order given. For each entry a
 * colour is worked out from the unit count and the synergy's bonuses, and that colour picks the
 * plate behind the icon. An entry without a colour renders nothing, so the row can be shorter than
 * the list.
 */
import { mapSynergyColorToTFTProfileSynergyStyle } from '@corvantile/game-tft/format/colors';
import type { SynergyInfo } from '@corvantile/game-tft/rules/compositions/board-synergies';
import { genSynergyColor } from '@corvantile/game-tft/rules/synergies';
import { SynergyColor } from '@corvantile/game-tft/types/set-content';
import { Icon } from '@corvantile/kit/images/icon';
import { Picture } from '@corvantile/kit/images/picture';
import { tftSynergyBadgeImage, tftSynergyIcon } from '@corvantile/kit/tft/addresses';
import { cx } from '@corvantile/kit/theme/cx';
import { SynergyTooltipWrapper } from '../cards/synergy-tooltip-wrapper';
import styles from './synergies-list.module.css';

export function SynergiesList({
  gameSet,
  synergies,
}: {
  gameSet: string;
  synergies: readonly SynergyInfo[];
}) {
  // Keyed by slug, so a synergy must occur once in the list.
  return (
    <div className={styles.list}>
      {synergies.map((entry) => (
        <SynergyCountBadge key={entry.synergies.slug} gameSet={gameSet} entry={entry} />
      ))}
    </div>
  );
}

/** Nothing for a synergy with too few units for its first bonus. */
function SynergyCountBadge({ gameSet, entry }: { gameSet: string; entry: SynergyInfo }) {
  // The field has a plural name but holds one synergy, hence the renaming.
  const { synergies: synergy, count, isHeadlinerSynergy } = entry;
  // A count of 0 gives false without asking for a colour, and the next line treats that like a
  // missing colour.
  const color = count > 0 && genSynergyColor(count, synergy.bonuses);
  if (!color) return null;
  // Must come after the check above, since the plate's style is mapped from a real colour.
  const plate = tftSynergyBadgeImage(mapSynergyColorToTFTProfileSynergyStyle(color), isHeadlinerSynergy);
  return (
    <SynergyTooltipWrapper gameSet={gameSet} synergy={synergy}>
      <div className={cx(styles.badge, color === SynergyColor.PLATINUM && styles.dark)}>
        <Picture src={plate} isCutOut className={styles.plate} />
        <Icon
          src={tftSynergyIcon(gameSet, synergy.slug)}
          alt={synergy.name}
          size={12}
          className={styles.icon}
        />
        <span className={styles.count}>{count}</span>
      </div>
    </SynergyTooltipWrapper>
  );
}
