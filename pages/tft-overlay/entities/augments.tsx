/*
 * Draws augments in growing detail, each component building on the one before. The plain icon can
 * carry a performance badge, the next one adds a tooltip around it, and the summary sets that
 * beside tags for the augment's types. Labels, icons and colours of the tags come from one table.
 */
import { figmaIcon } from '@corvantile/corv-shared/common/format/figma-icons';
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { TftAugmentTypes } from '@corvantile/game-tft/types/set-content';
import { Icon } from '@corvantile/kit/images/icon';
import { TftAugmentImage, TftAugmentTooltipContent } from '@corvantile/kit/tft/augment';
import type { AugmentRecord } from '@corvantile/kit/tft/records';
import { TierBadge } from '@corvantile/kit/tft/tier-badge';
import { Tooltip, tooltipBoxTransparent } from '@corvantile/kit/tooltip/tooltip';
import styles from './augments.module.css';

/**
 * The record type demands an entry for each augment type, so a type added to the union fails to
 * compile until it is listed. The labels are translated only when a tag is drawn, which keeps the
 * table free of any language.
 */
export const AUGMENT_TYPE_DISPLAY: Record<
  TftAugmentTypes,
  { label: string; icon: [string, string]; color: string }
> = {
  item: { label: 'Items', icon: ['side-menu-icon', 'champions'], color: 'var(--general-blue-100)' },
  combat: { label: 'Combat', icon: ['side-menu-icon', 'challenges'], color: 'var(--general-orange-200)' },
  trait: { label: 'Trait', icon: ['tft-system', 'synergy-all'], color: 'var(--general-green-100)' },
  economy: { label: 'Economy', icon: ['tft-system', 'coin'], color: 'var(--general-gold-200)' },
};

interface AugmentProps extends AugmentRecord {
  gameSet: string;
  /** In pixels. */
  size?: number;
}

export function AugmentTierBadgeIcon({
  gameSet,
  name,
  imageSlug,
  tier,
  performanceTier,
  size,
}: AugmentProps) {
  // `tier` belongs to the image, `performanceTier` to the badge in front of it, which is left out
  // when there is none.
  return (
    <div className={styles.icon}>
      <TftAugmentImage {...{ gameSet, name, imageSlug, tier, size }} />
      {performanceTier && <TierBadge letter={performanceTier} size={24} className={styles.tier} />}
    </div>
  );
}

export function AugmentPerformanceIcon({
  showTierOnIcon = true,
  ...augment
}: AugmentProps & { showTierOnIcon?: boolean }) {
  // Hiding the tier sets it to null for the icon alone. The tooltip still receives the augment
  // with its performance tier.
  return (
    <Tooltip
      className={tooltipBoxTransparent}
      tooltipFn={() => <TftAugmentTooltipContent item={augment} gameSet={augment.gameSet} />}
    >
      <div>
        <AugmentTierBadgeIcon
          {...augment}
          performanceTier={showTierOnIcon ? augment.performanceTier : null}
        />
      </div>
    </Tooltip>
  );
}

/**
 * The icon's two parts are spread into the arguments of figmaIcon, so their order in the table
 * matters.
 */
export function AugmentTypeTag({ type }: { type: TftAugmentTypes }) {
  const { label, icon, color } = AUGMENT_TYPE_DISPLAY[type];
  return (
    <span className={styles.tag} style={{ color }}>
      <Icon src={figmaIcon(...icon)} alt={`${label} icon`} />
      {t(label)}
    </span>
  );
}

export function AugmentSummary({
  types,
  ...augment
}: AugmentProps & { types?: Nullable<readonly TftAugmentTypes[]> }) {
  // The types are split off because only the tags use them. Two dashes stand in when they are null
  // or empty.
  return (
    <div className={styles.summary}>
      <AugmentPerformanceIcon {...augment} />
      <div className={styles.tags}>
        {types?.length ? types.map((type, place) => <AugmentTypeTag key={place} type={type} />) : '--'}
      </div>
    </div>
  );
}
