/*
 * Draws one recommended composition as a list card, with the matching champions or augments
 * beneath it. Which of the two it shows depends on the shape of the recommendation and not on the
 * active tab. An optional tag adds a badge with a tooltip that gives the reason. The other card
 * props pass through to the list card, while the selected slug is turned into its active state.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { Badge } from '@corvantile/kit/marks/badge';
import { TftChampionCard } from '@corvantile/kit/tft/champion-card';
import { Tooltip } from '@corvantile/kit/tooltip/tooltip';
import type { ReactNode } from 'react';
import {
  type AugmentRecommendation,
  type ChampionRecommendation,
  CompRecommendationTag,
} from '../../../compositions/recommendations';
import { AugmentPerformanceIcon } from '../../../entities/augments';
import { type CardContext, TeamCompListCard } from '../cards/list-cards';
import styles from './recommendations.module.css';

/**
 * The badge takes label, reason and background straight from this lookup, so a tag without an
 * entry would throw while rendering. The texts are translated only there.
 */
const TAGS = {
  [CompRecommendationTag.TOP]: {
    label: 'Top',
    reason: 'You have the most late game champions for this comp.',
    background: 'var(--general-gold-200)',
  },
  [CompRecommendationTag.EARLY_GAME]: {
    label: 'Early Game',
    reason: 'You have the most early/mid game champions for this comp.',
    background: 'var(--white-100)',
  },
};

interface Props extends CardContext {
  recommendation: ChampionRecommendation | AugmentRecommendation;
  page: number;
}

/** A composition, and under it what the player already has for it. */
export function RecommendedCompCard({ recommendation, selectedSlug, ...card }: Props) {
  const { comp, tag } = recommendation;
  // The renderer can be missing for a composition. The placement below is then undefined as well,
  // and is "bottom" otherwise.
  const { renderChampionTooltip } = card.getChampionTooltips(comp);
  // The test is for the key and not for its content, so an empty `champions` array still counts as
  // a champion recommendation. Champions are keyed by slug, which must therefore be unique within
  // one recommendation.
  const matches =
    'champions' in recommendation
      ? recommendation.champions.map((champion) => (
          <TftChampionCard
            key={champion.slug}
            gameSet={card.gameSet}
            champion={champion}
            imageSize={24}
            showItemsOnIcon={false}
            renderTooltip={renderChampionTooltip}
            tooltipPlacement={renderChampionTooltip && 'bottom'}
          />
        ))
      : recommendation.augments.map((augment, place) => (
          <AugmentPerformanceIcon key={place} {...augment} size={24} showTierOnIcon={false} />
        ));
  // Without matches the whole group is left out, and the badge with it, even if the recommendation
  // has a tag.
  return (
    <TeamCompListCard {...card} comp={comp} isActive={comp.slug === selectedSlug}>
      {matches.length > 0 && <TaggedGroupCard tag={tag}>{matches}</TaggedGroupCard>}
    </TeamCompListCard>
  );
}

/**
 * A null tag leaves out only the badge; the matches are still shown.
 */
function TaggedGroupCard({ tag, children }: { tag: CompRecommendationTag | null; children: ReactNode }) {
  return (
    <div className={styles.group}>
      <div role="group" className={styles.matches}>
        {children}
      </div>
      {tag && <CompRecommendationTagBadge type={tag} />}
    </div>
  );
}

function CompRecommendationTagBadge({ type }: { type: CompRecommendationTag }) {
  const { label, reason, background } = TAGS[type];
  return (
    <Tooltip style={{ maxWidth: 244, padding: 10 }} tooltipFn={() => t(reason)}>
      <span className={styles.tagPlace}>
        <Badge type="custom" size="l" value={t(label)} bg={background} className={styles.tag} />
      </span>
    </Tooltip>
  );
}
