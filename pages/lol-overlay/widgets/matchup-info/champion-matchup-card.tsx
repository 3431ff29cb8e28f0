/*
 * Draws a champion's poster, avatar and name above two halves: the power spikes and the split of
 * damage. The single damage figure is expanded into two slices, which feed both the bar and its
 * labels.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import {
  type ConnectedLcChampion,
  processDamageDistribution,
} from '@corvantile/game-lol/rules/champions/champions';
import { championPosterUrl } from '@corvantile/kit/images/addresses';
import { Picture } from '@corvantile/kit/images/picture';
import { ChampionAvatar } from '@corvantile/kit/lol/champion';
import { DamageBar, DamageLabel } from '@corvantile/kit/lol/damage-bar';
import { GameStagesRating } from '@corvantile/kit/lol/power-spikes';
import styles from './champion-matchup-card.module.css';

/**
 * The parent draws this card only for a champion with power spikes, whose fields are spread into
 * the rating. A missing damage figure is passed on as 0, so the bar is drawn even then.
 */
export function ChampionMatchupCard({ champion }: { champion: ConnectedLcChampion }) {
  const { slug, name, powerSpikes, damageType } = champion;
  return (
    <div className={styles.card}>
      <Picture src={championPosterUrl(slug)} className={styles.poster} />
      <div className={styles.content}>
        <ChampionAvatar slug={slug} alt={name} imageSize={60} />
        <h3 className={styles.name}>{name}</h3>
        <div className={styles.halves}>
          <div>
            <div className={styles.caption}>{t('Power Spikes')}</div>
            <GameStagesRating {...powerSpikes} withLabels />
          </div>
          <div>
            <div className={styles.caption}>{t('Damage Distribution')}</div>
            <DamageDistributionBar apShare={damageType ?? 0} />
          </div>
        </div>
      </div>
    </div>
  );
}

function DamageDistributionBar({ apShare }: { apShare: number }) {
  // The order of the pair matters: magic comes first in the bar and in the labels. Both use the
  // same two objects, so they can't disagree.
  const [magic, physical] = processDamageDistribution(apShare);
  return (
    <>
      <DamageBar slices={[magic, physical]} />
      <div className={styles.labels}>
        <DamageLabel {...magic} />
        <DamageLabel {...physical} />
      </div>
    </>
  );
}
