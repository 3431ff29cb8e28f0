/*
 * Draws the bottom line of a view: an exit button at the right and, before it, whatever the view
 * passes as children. The close and back variants fix the button's label and analytics name, and
 * the close variant adds the page switcher. Paging state lives with the caller, and the arrows
 * just call its `onPrev` and `onNext`.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { Button } from '@corvantile/kit/controls/button';
import { systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import type { ReactNode } from 'react';
import { IconButton } from '../../../controls/icon-button';
import type { Paging } from './pagination';
import styles from './footers.module.css';

interface FooterProps {
  /** The way out, at the right. */
  exit: { label: string; analyticsName: string; onClick: () => void };
  children?: ReactNode;
}

/** The last line of each of the panel's views. */
export function Footer({ exit, children }: FooterProps) {
  return (
    <footer className={styles.footer}>
      {children}
      <Button
        color="tertiary"
        size="H32"
        analyticsButtonName={exit.analyticsName}
        className={styles.exit}
        onClick={() => exit.onClick()}
      >
        {t(exit.label)}
      </Button>
    </footer>
  );
}

/**
 * An empty list has 0 pages and gets no switcher. A list with one page still shows "1 / 1".
 */
export function ListCloseFooter({ paging, onClose }: { paging: Paging; onClose: () => void }) {
  return (
    <Footer exit={{ label: 'Close', analyticsName: 'Close', onClick: onClose }}>
      {paging.pages > 0 && <PageSwitcher paging={paging} />}
    </Footer>
  );
}

export function BackFooter({ onBack }: { onBack: () => void }) {
  return <Footer exit={{ label: 'Back', analyticsName: 'Back', onClick: onBack }} />;
}

/**
 * `page` counts from 0, hence the + 1. The arrows stay clickable at both ends, because
 * `usePagination` ignores a turn beyond them.
 */
export function PageSwitcher({ paging: { page, pages, onPrev, onNext } }: { paging: Paging }) {
  // The icon's name also serves as its alternative text.
  const arrow = (icon: string, onClick: () => void) => (
    <IconButton color="tertiary" analyticsButtonName="" className={styles.arrow} onClick={onClick}>
      <Icon src={systemIcon(icon)} alt={icon} />
    </IconButton>
  );
  return (
    <nav className={styles.pager}>
      {arrow('left-arrow', onPrev)}
      <span className={styles.page}>{`${page + 1} / ${pages}`}</span>
      {arrow('right-arrow', onNext)}
    </nav>
  );
}
