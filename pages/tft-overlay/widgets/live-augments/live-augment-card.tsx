/*
 * Draws one offered augment with its summary and, below it, the composition to build around it or
 * a note that it fits many. A click anywhere on the card reports that composition's slug through
 * onSelect. The card keeps no state: whether it is active follows from the selected slug that it
 * is given.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { Badge } from '@corvantile/kit/marks/badge';
import { Panel } from '@corvantile/kit/panels/panel';
import { TierBadge } from '@corvantile/kit/tft/tier-badge';
import { cx } from '@corvantile/kit/theme/cx';
import { RadioIndicator } from '../../controls/radio-indicator';
import { AugmentSummary } from '../../entities/augments';
import { CompChampionsRow } from '../../entities/comp-champions-row';
import type { AugmentComposition, LiveAugmentEntry } from './live-augment-entries';
import styles from './live-augments.module.css';

const SMALL_MARKS = { badge: styles.mark, powerUp: styles.powerUp, star: styles.star };

interface Props {
  entry: LiveAugmentEntry;
  gameSet: string;
  /** Until the compositions have come, an augment that none is built around says nothing. */
  hasCompositions: boolean;
  selectedSlug: Nullable<string>;
  onSelect: (slug: string) => void;
}

export function LiveAugmentCard({
  entry: { type, augment, composition },
  gameSet,
  hasCompositions,
  selectedSlug,
  onSelect,
}: Props) {
  const isRecommended = type === 'RECOMMENDED';
  const slug = composition?.slug;
  // Without the first check, a card with no composition would count as active while none is
  // selected, since undefined equals undefined.
  const isActive = !!slug && slug === selectedSlug;
  // A click is passed on only if the card has a composition that is not the selected one, so
  // repeated clicks write nothing. The group role and the label make each card findable by its
  // augment's name.
  return (
    <Panel
      role="group"
      aria-label={augment.name ?? undefined}
      className={cx(styles.card, isRecommended && styles.recommended, composition && styles.selectable)}
      onClick={() => slug && !isActive && onSelect(slug)}
    >
      {isRecommended && <Badge type="custom" size="l" value={t('Recommended')} className={styles.badge} />}
      <AugmentSummary {...augment} gameSet={gameSet} />
      {composition ? (
        <BuildAroundCompCard {...{ composition, isActive }} />
      ) : (
        hasCompositions && (
          <div className={styles.flexible}>
            {t('This augment is flexible and viable in a variety of comps')}
          </div>
        )
      )}
    </Panel>
  );
}

/**
 * Shows the composition's name, tier and champions. The radio mark only displays the state, since
 * the click is handled by the card around it.
 */
function BuildAroundCompCard({
  composition,
  isActive,
}: {
  composition: AugmentComposition;
  isActive: boolean;
}) {
  // The champions are drawn with the composition's own set, not with the set passed to the card.
  const { name, tier, champions, gameSet } = composition;
  return (
    <div className={styles.comp}>
      <div className={styles.compHeader}>
        <RadioIndicator isActive={isActive} className={styles.radio} />
        <span className={styles.name}>{name}</span>
        <span className={styles.choose}>{t('Choose comp')}</span>
        {tier && <TierBadge letter={tier} size={16} />}
      </div>
      <CompChampionsRow
        {...{ champions, gameSet }}
        showName={false}
        imageSize={32}
        itemSize={12}
        classes={SMALL_MARKS}
        className={styles.champions}
      />
    </div>
  );
}
