/*
 * Shows the augments that the selected composition's guide recommends, one column per tier, while
 * the game offers augments. The offer comes in two forms: the names decide whether the panel
 * appears, and the resolved augments decide which entries are marked. The widget works out the
 * matches once for all the tiers, and each column derives its highlights and its dimming from that
 * shared list.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { AugmentTierGroup } from '@corvantile/game-tft/rules/compositions/guide';
import { Badge } from '@corvantile/kit/marks/badge';
import { tftImage } from '@corvantile/kit/tft/addresses';
import { cx } from '@corvantile/kit/theme/cx';
import type { TftOverlayTrackers } from '../../analytics/trackers';
import { HintPanel } from '../../controls/hint-panel';
import { AugmentIconWithTooltip, augmentTierLabel } from '../../entities/augment-icon';
import { useStyleBesideAugmentCards } from '../../frame/augment-cards';
import { PlacedWidget } from '../../frame/widget-box';
import { useAugmentOffer } from '../../state/match';
import { useSelectedComposition, useTftGameSet } from '../../state/set-data';
import styles from './recommended-augments.module.css';

/** With fewer than three columns it is as wide as its header. */
const panelWidth = (columns = 0) => 72 * Math.max(3, columns) + 14;

/** What the chosen composition's guide advises, while the game offers augments. */
export function RecommendedAugmentsWidget({ analytics }: { analytics: TftOverlayTrackers }) {
  // An augment that the set data does not know has a name but no resolved entry. Testing the names
  // keeps the panel up in that case, merely without a highlight.
  const { augments, names } = useAugmentOffer();
  const groups = useSelectedComposition()?.hextechAugments;
  const gameSet = useTftGameSet();
  // Three groups or fewer give 72 * 3 + 14 = 230, four give 72 * 4 + 14 = 302. With no composition
  // the count is undefined and falls back to 0, so the hook can still run ahead of the return
  // below.
  const style = useStyleBesideAugmentCards(panelWidth(groups?.length));
  // Empty names do not count as an offer, so a list of blanks keeps the panel away.
  if (!gameSet || !groups?.length || !names.some(Boolean)) return null;
  // `slug ?? []` lets `flatMap` drop recommended augments that have no slug, so these can't match
  // an offered one by both being undefined.
  const matchedSlugs = groups
    .flatMap(({ items }) => items.flatMap(({ slug }) => slug ?? []))
    .filter((slug) => augments.some((offered) => offered?.slug === slug));
  return (
    <PlacedWidget widget="RECOMMENDED_AUGMENTS" style={style}>
      <HintPanel
        header={t('Recommended augments')}
        bodyClassName={styles.grid}
        onShown={() => analytics.overlayAnalytics.recommendedAugmentsWidgetLoaded()}
      >
        {groups.map((group) => (
          <AugmentTierColumn key={group.tier} {...{ group, matchedSlugs, gameSet }} />
        ))}
      </HintPanel>
    </PlacedWidget>
  );
}

interface ColumnProps {
  group: AugmentTierGroup;
  /** The recommended augments that are on offer. Where there are any, all others are dimmed. */
  matchedSlugs: readonly string[];
  gameSet: string;
}

/**
 * A tier without augments draws no column, not even its label.
 */
function AugmentTierColumn({ group: { tier, items }, matchedSlugs, gameSet }: ColumnProps) {
  if (items.length === 0) return null;
  return (
    <div className={styles.column}>
      <Badge type="basic" variant="light" size="l" value={augmentTierLabel(tier)} className={styles.label} />
      {items.map((augment, place) => {
        const isOnOffer = matchedSlugs.includes(augment.slug ?? '');
        // The length covers all the columns, so one match in a single tier dims the rest
        // everywhere. With seven recommended augments and one on offer, one is lit and six are
        // dimmed; with none on offer, all seven look normal.
        const isDimmed = !isOnOffer && matchedSlugs.length > 0;
        // `aria-current` is written out as "false" too, so each augment carries the attribute and
        // only its value tells which are on offer.
        return (
          <div key={place} aria-current={isOnOffer} className={cx(styles.augment, isDimmed && styles.dimmed)}>
            <AugmentIconWithTooltip {...{ augment, gameSet }} size={48} />
            {isOnOffer && <AugmentHighlight />}
          </div>
        );
      })}
    </div>
  );
}

function AugmentHighlight() {
  return (
    <div className={styles.highlight}>
      <img src={tftImage('ui/presentational/augment-highlight.png')} alt="" />
    </div>
  );
}
