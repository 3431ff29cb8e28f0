/*
 * Draws a champion's avatar with its power-ups beside it, each with a tooltip. Which power-ups
 * appear, and in what order, is settled by `getShownPowerUps`; this component draws the result as
 * it comes.
 */
import type { TftConnectedChampion } from '@corvantile/game-tft/rules/champions';
import { PowerUpIcon, TftChampionAvatar } from '@corvantile/kit/tft/champion-avatar';
import { Tooltip, tooltipBoxRaised } from '@corvantile/kit/tooltip/tooltip';
import { getShownPowerUps } from '../../compositions/power-ups';
import { portraitOf, PowerUpTooltipContent } from '../../entities/power-ups';
import styles from './recommended-power-ups.module.css';

interface Props {
  champion: TftConnectedChampion;
  /**
   * Only handed on to `getShownPowerUps`. It must be passed explicitly, even when it is undefined.
   */
  championWithOverridesSlug: string | undefined;
  gameSet: string;
}

/**
 * The tooltip's content is built by a function, not along with the row, and a power-up without a
 * name yields no content. The keys are positions, so they stay unique even if a power-up is
 * repeated.
 */
export function ChampionPowerUps({ champion, championWithOverridesSlug, gameSet }: Props) {
  return (
    <div className={styles.champion}>
      <TftChampionAvatar {...portraitOf(champion)} gameSet={gameSet} imageSize={40} />
      <div className={styles.powerUps}>
        {getShownPowerUps(champion, championWithOverridesSlug).map((powerUp, place) => (
          <Tooltip
            key={place}
            className={tooltipBoxRaised}
            tooltipFn={() => powerUp.name && <PowerUpTooltipContent powerUp={powerUp} />}
          >
            <div className={styles.powerUp}>
              <PowerUpIcon className={styles.icon} />
              <span className={styles.name}>{powerUp.name}</span>
            </div>
          </Tooltip>
        ))}
      </div>
    </div>
  );
}
