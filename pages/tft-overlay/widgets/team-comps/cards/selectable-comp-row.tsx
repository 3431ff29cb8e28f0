/*
 * Makes a list row out of any card content, with a radio mark, a click handler and a tooltip that
 * tells when to make the composition and how hard it is. The row keeps no state: `isActive` comes
 * from the parent, and a click hands the whole `selectorCompData` to `onSelect`. The advice is
 * optional, so a record without it gives a row that works the same but has no tooltip.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import {
  getDifficultyByString,
  getDifficultyColor,
} from '@corvantile/game-tft/rules/compositions/difficulty';
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import { Difficulty } from '@corvantile/game-tft/types/compositions';
import { cx } from '@corvantile/kit/theme/cx';
import { Tooltip, tooltipBoxRaised } from '@corvantile/kit/tooltip/tooltip';
import type { ReactNode } from 'react';
import { RadioIndicator } from '../../../controls/radio-indicator';
import styles from './selectable-comp-row.module.css';

type Advice = Partial<Pick<TeamComposition, 'whenToMake' | 'difficulty'>>;

/** What a click on a card hands on. A statistics record is one too. */
export interface PickedComp extends Pick<TeamComposition, 'id' | 'slug' | 'name'>, Advice {
  /**
   * Lets the receiver of a click tell which kind of card was picked.
   */
  type: 'Meta' | 'Default' | 'CompositionMetrics';
}

interface Props {
  selectorCompData: PickedComp;
  isActive: boolean;
  onSelect: (comp: PickedComp) => void;
  children: ReactNode;
}

/**
 * The tooltip depends on `whenToMake` alone: a difficulty without that text does not open it.
 * `hideOnClick` is off so that the advice stays in view while a click selects the row.
 */
export function SelectableCompRow({ selectorCompData, isActive, onSelect, children }: Props) {
  const { slug, whenToMake, difficulty } = selectorCompData;
  return (
    <Tooltip
      isDisabled={!whenToMake}
      placement="left-start"
      offset={[0, 0]}
      hideOnClick={false}
      className={tooltipBoxRaised}
      tooltipFn={() => <WhenToMakeTooltipContent whenToMake={whenToMake} difficulty={difficulty} />}
    >
      <div
        data-comp={slug}
        className={cx(styles.row, isActive && styles.active)}
        onClick={() => onSelect(selectorCompData)}
      >
        <RadioIndicator isActive={isActive} className={styles.radio} />
        <div className={styles.content}>{children}</div>
      </div>
    </Tooltip>
  );
}

/**
 * The order is the scale of the bars, which are filled up to the place of the level. Medium has
 * place 1, so the bars at 0 and 1 are coloured and the one at 2 is not.
 */
const LEVELS: Difficulty[] = [Difficulty.Easy, Difficulty.Medium, Difficulty.Hard];

/**
 * The two parts are independent, so either can be missing. The difficulty is shown only if its
 * slug leads to a known level, because the bars need a place in `LEVELS`.
 */
export function WhenToMakeTooltipContent({ whenToMake, difficulty }: Advice) {
  const level = getDifficultyByString(difficulty?.slug);
  const color = getDifficultyColor(level);
  return (
    <div className={styles.advice}>
      {whenToMake && (
        <div>
          <h4 className={styles.heading}>{t('WHEN TO MAKE')}</h4>
          <p>{t(whenToMake)}</p>
        </div>
      )}
      {difficulty && level && (
        <div>
          {t('Difficulty')}: <b style={{ color }}>{t(difficulty.name)}</b>
          <div className={styles.bars}>
            {LEVELS.map((bar, place) => (
              <span key={bar} style={place <= LEVELS.indexOf(level) ? { background: color } : undefined} />
            ))}
          </div>
        </div>
      )}
    </div>
  );
}
