// What the two filters have in common, around their grids.

import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import { Button } from '@corvantile/kit/controls/button';
import { SwitchToggle } from '@corvantile/kit/controls/switch-toggle';
import { systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { tWithElements } from '@corvantile/kit/text/translate-with-elements';
import { cx } from '@corvantile/kit/theme/cx';
import type { ComponentProps, ReactNode } from 'react';
import { EmptyStateMessage } from '../../../controls/empty-state-message';
import { Footer } from '../list/footers';
import { ScrollArea } from '../list/scroll-area';
import type { TeamCompsFilter } from './filter-state';
import styles from './filters.module.css';

/**
 * Common to both filters; each panel adds the records for its own grid.
 */
export interface FilterProps {
  gameSet: string;
  /** The active tab's whole list. */
  compositions: readonly TeamComposition[];
  /**
   * Shared state and its setters, owned above the panels, so a choice outlives the panel that made
   * it.
   */
  filter: TeamCompsFilter;
  onClose: () => void;
}

interface FrameProps {
  title: string;
  /**
   * The off label stands on the left of the switch and the on label on the right; onChange
   * receives the new position.
   */
  mode: { offLabel: string; onLabel: string; isOn: boolean; onChange: (isOn: boolean) => void };
  /** Null while nothing is chosen. */
  matches: readonly TeamComposition[] | null;
  /**
   * All three are keys for translation. The hint must contain {{leftClick}} and the found text
   * {{compCount}}, as these are the names filled in below.
   */
  texts: { hint: string; found: string; deselect: string };
  /**
   * Called with the same list that was passed in as matches.
   */
  onApply: (matches: readonly TeamComposition[]) => void;
  onReset: () => void;
  onClose: () => void;
  children: ReactNode;
}

/**
 * Keeps no state of its own. The matches put it in one of three conditions: null shows the hint,
 * an empty list shows a count of 0 with advice to deselect, and a filled list shows its count and
 * enables the button.
 */
export function FilterFrame({
  title,
  mode,
  matches,
  texts,
  onApply,
  onReset,
  onClose,
  children,
}: FrameProps) {
  // The button is disabled for null and for an empty list alike, so onApply gets at least one
  // match. The status role lets screen readers announce a changed count without moving the focus.
  return (
    <>
      <header className={styles.header}>
        <h3 className={styles.title}>{t(title)}</h3>
        <SwitchToggle
          leftLabel={t(mode.offLabel)}
          rightLabel={t(mode.onLabel)}
          checked={mode.isOn}
          onChange={mode.onChange}
        />
      </header>
      <ScrollArea className={styles.body}>{children}</ScrollArea>
      <div role="status" className={styles.status}>
        {matches ? (
          <FilterResultCount count={matches.length} texts={texts} />
        ) : (
          <FilterHint text={texts.hint} />
        )}
      </div>
      <Footer exit={{ label: 'back', analyticsName: 'Close Items modal', onClick: onClose }}>
        <Button
          size="H32"
          color="secondary"
          analyticsButtonName="Get items recommendations"
          disabled={!matches?.length}
          onClick={() => matches && onApply(matches)}
        >
          {t('Get recommendation')}
        </Button>
        <PlainButton className={styles.capitalized} onClick={onReset}>
          <Icon src={systemIcon('update-reload-data')} />
          {t('Reset all')}
        </PlainButton>
      </Footer>
    </>
  );
}

/** Gold words that take a click and report nothing. */
export function PlainButton({ className, ...props }: ComponentProps<'button'>) {
  // className is taken out of the props first, since the spread would otherwise replace the merged
  // classes. The spread comes last, so a caller can still override the type.
  return <button type="button" className={cx(styles.plainButton, className)} {...props} />;
}

function FilterResultCount({ count, texts }: { count: number } & Pick<FrameProps, 'texts'>) {
  // The number and the words form one bold element, such as 3 team comps, which is then set into
  // the translated sentence.
  const compCount = <b className={styles.lowerCase}>{`${count} ${t('team comps')}`}</b>;
  // The second sentence depends on the count: at 0 it names the two ways out, otherwise the button
  // to press.
  return (
    <>
      <p>{tWithElements(texts.found, { compCount })}</p>
      <p>
        {count === 0
          ? tWithElements('{{deselect}} or {{resetAll}} to find a comp.', {
              deselect: <b>{t(texts.deselect)}</b>,
              resetAll: <b className={styles.lowerCase}>{t('Reset all')}</b>,
            })
          : tWithElements('Click {{buttonName}} to see them.', {
              buttonName: <b className={styles.capitalized}>{t('Get recommendation')}</b>,
            })}
      </p>
    </>
  );
}

/**
 * Shown while nothing is chosen, in the place where the count appears later.
 */
function FilterHint({ text }: { text: string }) {
  return (
    <EmptyStateMessage
      icon={<LeftClickIcon />}
      text={tWithElements(text, { leftClick: <b>{t('left-click')}</b> })}
      className={styles.hint}
    />
  );
}

function LeftClickIcon() {
  // Without a viewBox the coordinates are plain pixels: the outline is 18 by 30, and half a pixel
  // of stroke on each side fills the 19 by 31 exactly. The lines take the colour of the
  // surrounding text, and the filled path marks the left button.
  return (
    <svg width="19" height="31" fill="none" stroke="currentColor" aria-hidden>
      <path d="M9.5 .5A9 9 0 0 0 .5 9.5v4h9z" fill="var(--general-gold-200)" />
      <rect x=".5" y=".5" width="18" height="30" rx="9" />
      <path d="M9.5 13.5h9" />
    </svg>
  );
}
