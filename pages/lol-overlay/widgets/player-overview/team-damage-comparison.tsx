/*
 * Shows how each team's damage splits between magic and physical, as two labelled bars side by
 * side. The team names stand at the outer ends, so the enemy half has its name after the bar.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { processDamageDistribution } from '@corvantile/game-lol/rules/champions/champions';
import { DamageBar, DamageLabel } from '@corvantile/kit/lol/damage-bar';
import styles from './player-overview.module.css';

/** Each team's share of physical damage, in percent. */
export function TeamDamageComparison(props: { alliesAdShare: number; enemiesAdShare: number }) {
  return (
    <div className={styles.damage}>
      <div className={styles.half}>
        <span className={styles.teamName}>{t('Your Team')}</span>
        <TeamDamageShareBar adShare={props.alliesAdShare} />
      </div>
      <div className={styles.half}>
        <TeamDamageShareBar adShare={props.enemiesAdShare} />
        <span className={styles.teamName}>{t('Enemy Team')}</span>
      </div>
    </div>
  );
}

/**
 * The physical share comes in and its complement goes on: 62.4 is rounded to 62 and 38 is passed
 * to processDamageDistribution, whose slices feed both the labels and the bar.
 */
function TeamDamageShareBar({ adShare }: { adShare: number }) {
  // Rounded first, so that the two figures add up.
  const [magic, physical] = processDamageDistribution(100 - Math.round(adShare));
  return (
    <div className={styles.shares}>
      <DamageLabel {...magic} />
      <DamageBar slices={[magic, physical]} className={styles.bar} />
      <DamageLabel {...physical} />
    </div>
  );
}
