/*
 * Draws a row of champion portraits whose tooltips list the champion's power-ups, and the tooltip
 * body for a single power-up. The row hands `gameSet` and `championWithOverridesSlug` on to its
 * tooltips, where the slug goes to `getShownPowerUps`, which picks the names to list. Row and
 * tooltip header take their avatar props from one helper, so a champion has the same border in
 * both.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { championColorByCost } from '@corvantile/game-tft/format/colors';
import type { TftConnectedChampion, TftPowerUp } from '@corvantile/game-tft/rules/champions';
import { PowerUpIcon, TftChampionAvatar } from '@corvantile/kit/tft/champion-avatar';
import { Tooltip, tooltipBoxRaised } from '@corvantile/kit/tooltip/tooltip';
import { getShownPowerUps } from '../compositions/power-ups';
import styles from './upgrades.module.css';

interface Props {
  gameSet: string;
  championWithOverridesSlug: Nullable<string>;
}

/**
 * `as const` keeps `borderSize` at the literal type 'thin'; without it the type would widen to
 * string.
 */
export const portraitOf = ({ slug, name, cost }: TftConnectedChampion) =>
  ({ slug, name, borderColor: championColorByCost(cost), borderSize: 'thin' }) as const;

export function PowerUpsChampionsRow({
  championsWithPowerUps,
  ...props
}: Props & { championsWithPowerUps: readonly TftConnectedChampion[] }) {
  // An empty list draws nothing, not even the styled wrapper.
  if (championsWithPowerUps.length === 0) return null;
  return (
    <div className={styles.champions}>
      {championsWithPowerUps.map((champion, place) => (
        <Tooltip
          key={place}
          className={tooltipBoxRaised}
          tooltipFn={() => <ChampionPowerUpsTooltipContent champion={champion} {...props} />}
        >
          <TftChampionAvatar
            {...portraitOf(champion)}
            gameSet={props.gameSet}
            imageSize={40}
            hasPowerUp
            classes={{ powerUp: styles.powerUp }}
          />
        </Tooltip>
      ))}
    </div>
  );
}

export function ChampionPowerUpsTooltipContent({
  champion,
  gameSet,
  championWithOverridesSlug,
}: Props & { champion: TftConnectedChampion }) {
  // The list's entries are keyed by place, so two power-ups of the same name don't clash.
  return (
    <div className={styles.tooltip}>
      <div className={styles.header}>
        <TftChampionAvatar {...portraitOf(champion)} gameSet={gameSet} imageSize={32} />
        {t('{{name}} Power Ups', { name: champion.name })}
      </div>
      <ul className={styles.list}>
        {getShownPowerUps(champion, championWithOverridesSlug).map(({ name }, place) => (
          <li key={place}>{name}</li>
        ))}
      </ul>
    </div>
  );
}

/**
 * With an empty or absent description the paragraph is left out and the header stands alone.
 */
export function PowerUpTooltipContent({ powerUp: { name, description } }: { powerUp: TftPowerUp }) {
  return (
    <div className={styles.tooltip}>
      <div className={styles.header}>
        <PowerUpIcon className={styles.headerIcon} />
        {name}
      </div>
      {description && <p className={styles.text}>{description}</p>}
    </div>
  );
}
