// The augments that a composition's guide recommends come in groups, one for each tier.

import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { AugmentTierGroup } from '@corvantile/game-tft/rules/compositions/guide';
import { TftAugmentTiers } from '@corvantile/game-tft/types/set-content';
import { TftAugmentImage, TftAugmentTooltipContent } from '@corvantile/kit/tft/augment';
import type { AugmentRecord } from '@corvantile/kit/tft/records';
import { Tooltip, tooltipBoxTransparent } from '@corvantile/kit/tooltip/tooltip';

export function augmentTierLabel(tier: AugmentTierGroup['tier']): string {
  // A group without a tier comes first, since it has no number to put into the text. The hero tier
  // gets a word of its own, and any other value is inserted as it is: 2 gives "Tier 2" in the
  // English wording.
  if (!tier) return t('Other');
  return tier === TftAugmentTiers.Hero ? t('Hero') : t('Tier {{tierNumber}}', { tierNumber: tier });
}

interface Props {
  augment: AugmentRecord;
  gameSet: string;
  /** In pixels. */
  size?: number;
  className?: string;
}

export function AugmentIconWithTooltip({ augment, gameSet, size = 32, className }: Props) {
  const { imageSlug, name, tier } = augment;
  // The image takes just the fields that it draws, while the tooltip gets the whole augment.
  return (
    <Tooltip
      className={tooltipBoxTransparent}
      tooltipFn={() => <TftAugmentTooltipContent item={augment} gameSet={gameSet} />}
    >
      <TftAugmentImage {...{ gameSet, imageSlug, name, tier, size, className }} />
    </Tooltip>
  );
}
