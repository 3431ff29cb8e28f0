/*
 * Draws augments as single pictures, as tooltip cards and as rows. `TftAugmentList` lays out one
 * `TftAugmentImage` per record and gives it a tooltip whose card shows the same picture larger,
 * beside name, tier and description. `HextechAugmentsList` is that row with tooltips on and
 * smaller icons. The tier decides the frame wherever a picture has an image.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { createDict } from '@corvantile/corv-shared/common/utils/object';
import type { ComponentProps } from 'react';
import { Picture } from '../images/picture';
import { cx } from '../theme/cx';
import { Tooltip, tooltipBoxTransparent } from '../tooltip/tooltip';
import { tftAugmentImage } from './addresses';
import { CardBody, CardFrame, CardHeader } from './card';
import type { AugmentRecord } from './records';
import { TierBadge } from './tier-badge';
import styles from './icons.module.css';

/**
 * Object keys are strings at run time, so the tier `'2'` finds the entry written as 2. A tier that
 * is not listed gets no frame class.
 */
const TIER_FRAMES = createDict({ 1: styles.tier1, 2: styles.tier2, 3: styles.tier3, hero: styles.hero });

/** The class of a tier's frame, if it is a tier. */
export const augmentTierFrameStyle = (tier: Nullable<string>): string | undefined => TIER_FRAMES[tier ?? ''];

export interface TftAugmentImageProps
  extends Pick<AugmentRecord, 'imageSlug' | 'name' | 'tier'>, Omit<ComponentProps<'img'>, 'onClick'> {
  gameSet: string;
  /** In pixels; 48 unless a class says otherwise. */
  size?: number;
  /**
   * Gets the slug instead of the mouse event, which is why the `img` handler is left out of the
   * inherited props.
   */
  onClick?: (imageSlug: string) => void;
}

/** Without an image it is an empty slot. */
export function TftAugmentImage({
  gameSet,
  imageSlug,
  name,
  tier,
  onClick,
  className,
  ...props
}: TftAugmentImageProps) {
  // Without a slug there is no address, the empty style replaces the tier's frame, and a click
  // does nothing. The alternative text falls back from the name to the slug, then to an empty
  // string. What remains in `props`, such as `size`, goes on to `Picture`.
  return (
    <Picture
      src={imageSlug && tftAugmentImage(gameSet, imageSlug)}
      alt={name ?? imageSlug ?? ''}
      className={cx(styles.augment, imageSlug ? augmentTierFrameStyle(tier) : styles.empty, className)}
      onClick={() => imageSlug && onClick?.(imageSlug)}
      {...props}
    />
  );
}

export function TftAugmentTooltipContent({
  item: { imageSlug, name, tier, performanceTier, description },
  gameSet,
  className,
}: {
  item: AugmentRecord;
  gameSet: string;
  className?: string;
}) {
  // Tier, performance tier and description may each be absent, and then their part of the card is
  // left out. The icon's size is given twice, as 56 for the header's cell and for the picture, and
  // the two should change together.
  return (
    <CardFrame className={className}>
      <CardHeader
        variant="accent"
        titleWeight="regular"
        iconSize={56}
        icon={<TftAugmentImage gameSet={gameSet} imageSlug={imageSlug} name={name} tier={tier} size={56} />}
        title={name}
        subtitle={tier && t('Tier: {{tier}}', { tier: tier === 'hero' ? 'Hero' : tier })}
        aside={performanceTier && <TierBadge letter={performanceTier} />}
      />
      {description && <CardBody>{description}</CardBody>}
    </CardFrame>
  );
}

interface ListProps {
  /**
   * Null draws an empty row.
   */
  items: Nullable<readonly AugmentRecord[]>;
  gameSet: string;
  showTooltip?: boolean;
  itemSize?: number;
  className?: string;
}

export function TftAugmentList({ items, gameSet, showTooltip, itemSize = 32, className }: ListProps) {
  // The place serves as key because nothing here rules out the same augment twice. Tooltips are
  // off unless `showTooltip` is set. The small pictures are given no name, so their alternative
  // text is the slug.
  return (
    <div className={cx(styles.augments, className)}>
      {items?.map((item, place) => (
        <Tooltip
          key={place}
          isDisabled={!showTooltip}
          className={tooltipBoxTransparent}
          tooltipFn={() => <TftAugmentTooltipContent item={item} gameSet={gameSet} />}
        >
          <div>
            <TftAugmentImage gameSet={gameSet} imageSlug={item.imageSlug} tier={item.tier} size={itemSize} />
          </div>
        </Tooltip>
      ))}
    </div>
  );
}

export function HextechAugmentsList({
  hexTechAugments,
  gameSet,
  className,
}: { hexTechAugments: ListProps['items'] } & Pick<ListProps, 'gameSet' | 'className'>) {
  return (
    <TftAugmentList
      items={hexTechAugments}
      gameSet={gameSet}
      showTooltip
      itemSize={24}
      className={cx(styles.tight, className)}
    />
  );
}
