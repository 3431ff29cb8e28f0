import { formatPercent } from '@corvantile/corv-shared/common/format/number';
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { type DamageSlice, processDamageDistribution } from '@corvantile/game-lol/rules/champions/champions';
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

function TeamDamageShareBar({ adShare }: { adShare: number }) {
  // Rounded first, so that the two figures add up.
  const [magic, physical] = processDamageDistribution(100 - Math.round(adShare));
  const label = ({ color, name, value }: DamageSlice) => (
    <span style={{ color }}>
      {formatPercent(value, 0)}&nbsp;{name}
    </span>
  );
  return (
    <div className={styles.shares}>
      {label(magic)}
      <div className={styles.bar}>
        {[magic, physical].map(
          ({ name, color, value }) =>
            value > 0 && <span key={name} style={{ background: color, flexGrow: value }} />,
        )}
      </div>
      {label(physical)}
    </div>
  );
}
