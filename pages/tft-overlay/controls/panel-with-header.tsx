/*
 * Puts a caption and a close button into the header of the kit's panel, and exports that button
 * for use elsewhere too. Closing is left to the caller: a click only calls `onClose`.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { WidgetPanel, type WidgetPanelProps } from '@corvantile/kit/panels/panel';
import { cx } from '@corvantile/kit/theme/cx';
import type { ReactNode } from 'react';
import styles from './panel-with-header.module.css';

/**
 * The header is built here from the caption, so callers cannot pass their own.
 */
export interface PanelWithHeaderProps extends Omit<WidgetPanelProps, 'header'> {
  caption: ReactNode;
  onClose: () => void;
}

/** The narrow panel that the menu opens. */
export function PanelWithHeader({
  caption,
  onClose,
  className,
  headerClassName,
  bodyClassName,
  ...panel
}: PanelWithHeaderProps) {
  return (
    <WidgetPanel
      className={cx(styles.panel, className)}
      headerClassName={cx(styles.header, headerClassName)}
      bodyClassName={cx(styles.body, bodyClassName)}
      header={
        <>
          <span className="ellipsis">{caption}</span>
          <WidgetCloseButton onClose={onClose} />
        </>
      }
      {...panel}
    />
  );
}

export function WidgetCloseButton({ onClose, className }: { onClose: () => void; className?: string }) {
  // The explicit type keeps a click from submitting a surrounding form, and the label names a
  // button that has no text. `onClose` is called without the click event.
  return (
    <button
      type="button"
      aria-label={t('Close')}
      className={cx(styles.close, className)}
      onClick={() => onClose()}
    >
      <Icon src={systemIcon('16-close')} size={10} />
    </button>
  );
}
