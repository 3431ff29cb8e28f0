/*
 * Draws the bar of the team comps widget: a button with the number of compositions, the selected
 * champions or a hint to find some, and an arrow button. It holds no state; the parent says what
 * is open and gets the clicks through callbacks.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { CompChampion } from '@corvantile/game-tft/rules/compositions/formation';
import { systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { cx } from '@corvantile/kit/theme/cx';
import type { CompTooltipRenderers } from '../tooltips/tooltip-renderers';
import { SelectedCompChampionsRow } from './selected-champions-row';
import styles from './bar.module.css';

interface Props {
  gameSet: string;
  /**
   * Null and an empty list are treated alike: both show the hint in place of the champions.
   */
  champions: Nullable<readonly CompChampion[]>;
  compositionCount: number;
  tooltips: CompTooltipRenderers;
  isListOpen: boolean;
  isDetailOpen: boolean;
  onClickTeamComps: () => void;
  onClickSelector: () => void;
  onClickEmptyHint: () => void;
}

/** The part of the widget that is always there. */
export function TeamCompsBar({ gameSet, champions, tooltips, isListOpen, isDetailOpen, ...props }: Props) {
  // The first button reports only the list as expanded, while the arrow stands for either part.
  // With just the detail open, the first reads as collapsed and the arrow as expanded. The bar
  // also gets its extra style whenever something is open.
  const isAnyOpen = isListOpen || isDetailOpen;
  // The `aria-label` of the first button replaces its content for screen readers, so the
  // composition count is visible but not read as part of its name.
  return (
    <div className={cx(styles.bar, isAnyOpen && styles.continued)}>
      <button
        type="button"
        className={styles.comps}
        aria-label={t('Team Comps')}
        aria-expanded={isListOpen}
        onClick={props.onClickTeamComps}
      >
        <Icon src={systemIcon('grid-view')} size={24} />
        <span className={styles.count}>{props.compositionCount}</span>
      </button>
      {champions?.length ? (
        <SelectedCompChampionsRow {...{ gameSet, champions, tooltips }} />
      ) : (
        <FindTeamCompHint onClick={props.onClickEmptyHint} />
      )}
      <button
        type="button"
        className={styles.selector}
        aria-label={t('Information')}
        aria-expanded={isAnyOpen}
        onClick={props.onClickSelector}
      >
        <Icon src={systemIcon('up-arrow')} />
      </button>
    </div>
  );
}

function FindTeamCompHint({ onClick }: { onClick: () => void }) {
  return (
    <button type="button" className={styles.hint} onClick={onClick}>
      <Icon src={systemIcon('left-line-arrow')} />
      {t('Find a team composition')}
    </button>
  );
}
