/*
 * Renders up to three blocks for a guide's composition, each left out when it has nothing to show.
 * Augments are read straight from the composition, while anomalies and champions with power ups
 * are worked out from it by helpers on every render. Augments pass through a grouping by tier, and
 * both they and the anomalies end up as a badge followed by a row of icons. No state is kept here.
 */
import type { AugmentTierGroup } from '@corvantile/game-tft/rules/compositions/guide';
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import { Badge } from '@corvantile/kit/marks/badge';
import type { ReactNode } from 'react';
import { getChampionsWithPowerUps, getPowerUpOverrideChampion } from '../../../compositions/power-ups';
import { AnomalyIconWithTooltip, getCompAnomalies } from '../../../entities/anomalies';
import { AugmentIconWithTooltip, augmentTierLabel } from '../../../entities/augment-icon';
import { PowerUpsChampionsRow } from '../../../entities/power-ups';
import { DetailSection } from './pieces';
import styles from './detail.module.css';

/** What the guide would pick from the match's offers: augments, anomalies and power ups. */
export function CompUpgrades({ gameSet, composition }: { gameSet: string; composition: TeamComposition }) {
  const anomalies = getCompAnomalies(composition);
  // The champions themselves come from the composition, but the override champion further down is
  // looked up by the composition's id alone.
  const withPowerUps = getChampionsWithPowerUps(composition);
  // The double negation matters: a bare length of 0 would be printed by React as the text 0,
  // whereas false renders nothing.
  return (
    <div className={styles.upgrades}>
      {!!composition.hextechAugments?.length && (
        <DetailSection title="augments recommendations">
          <AugmentsByTier gameSet={gameSet} groups={composition.hextechAugments} />
        </DetailSection>
      )}
      {anomalies.length > 0 && (
        <TaggedIcons tag="Anomalies">
          {anomalies.map((anomaly, place) => (
            <AnomalyIconWithTooltip key={place} {...{ gameSet, anomaly }} size="small" />
          ))}
        </TaggedIcons>
      )}
      {withPowerUps.length > 0 && (
        <DetailSection title="Power Ups">
          <PowerUpsChampionsRow
            gameSet={gameSet}
            championsWithPowerUps={withPowerUps}
            championWithOverridesSlug={getPowerUpOverrideChampion(composition.id)}
          />
        </DetailSection>
      )}
    </div>
  );
}

/**
 * Empty tiers are filtered out before mapping, so no badge stands without icons: groups of 3, 0
 * and 2 augments give two rows. The tier is the React key, so it must not repeat among the groups.
 */
function AugmentsByTier({ gameSet, groups }: { gameSet: string; groups: readonly AugmentTierGroup[] }) {
  return (
    <div className={styles.tiers}>
      {groups
        .filter(({ items }) => items.length > 0)
        .map(({ tier, items }) => (
          <TaggedIcons key={tier} tag={augmentTierLabel(tier)}>
            {items.map((augment, place) => (
              <AugmentIconWithTooltip key={place} {...{ gameSet, augment }} size={24} />
            ))}
          </TaggedIcons>
        ))}
    </div>
  );
}

/**
 * The tag is shown as given, without a call to t here, so a caller that needs a translated text
 * must pass one.
 */
function TaggedIcons({ tag, children }: { tag: string; children: ReactNode }) {
  return (
    <div className={styles.tagged}>
      <Badge type="basic" variant="light" size="m" value={tag} />
      <div className={styles.icons}>{children}</div>
    </div>
  );
}
