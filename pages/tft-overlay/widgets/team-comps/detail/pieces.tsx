// What both details, a guide's and a statistic's, are put together from.

import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import type { ItemRef } from '@corvantile/kit/tft/records';
import { Fragment, type ReactNode } from 'react';
import { ItemIconWithTooltip } from '../tooltips/item-icon-with-tooltip';
import styles from './detail.module.css';

/**
 * The title is a key for t, not finished text. It is used twice, as the visible heading and as the
 * accessible name of the section.
 */
export function DetailSection({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section aria-label={t(title)}>
      <h3 className={styles.title}>{t(title)}</h3>
      {children}
    </section>
  );
}

export const RightArrow = () => <Icon src={systemIcon('right-arrow')} className={styles.arrow} />;

interface CarouselProps {
  gameSet: string;
  items: readonly ItemRef[];
  /**
   * Optional: the guide's panel passes its own renderer, the statistics panel passes none.
   */
  renderItemTooltip?: (item: ItemRef) => ReactNode;
}

/** The components to take from the carousel, the most wanted first. */
export function CarouselPriorityItems({ gameSet, items, renderItemTooltip }: CarouselProps) {
  // An arrow goes before every item but the first, so three items get two arrows. Keys are
  // positions because the same item may be wanted twice, and the long form of Fragment is needed
  // to carry a key.
  return (
    <div className={styles.chain}>
      {items.map((item, place) => (
        <Fragment key={place}>
          {place > 0 && <RightArrow />}
          <ItemIconWithTooltip {...{ gameSet, item }} size={24} renderTooltip={renderItemTooltip} />
        </Fragment>
      ))}
    </div>
  );
}

/**
 * Holds no state: the parent owns the flag and must flip it in toggleIsOpened, or neither the text
 * nor aria-expanded changes.
 */
export function ShowMoreToggle({
  isOpened,
  toggleIsOpened,
}: {
  isOpened: boolean;
  toggleIsOpened: () => void;
}) {
  return (
    <button type="button" className={styles.showMore} aria-expanded={isOpened} onClick={toggleIsOpened}>
      <span>{t(isOpened ? 'show less' : 'show more')}</span>
      <Icon src={systemIcon('down-arrow')} />
    </button>
  );
}
