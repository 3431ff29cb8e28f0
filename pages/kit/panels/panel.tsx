/*
 * Draws the framed box of a widget from thin wrappers that join a stylesheet class with the
 * caller's own and hand the remaining attributes to the element. WidgetPanel builds on Panel and
 * PanelBody, and adds its header and footer around the body when they have content.
 */
import type { ComponentProps, ElementType, ReactNode } from 'react';
import { cx } from '../theme/cx';
import styles from './panel.module.css';

/**
 * className is taken out of the props because the spread comes last: left inside, it would replace
 * the joined classes and the panel would lose its own style.
 */
export function Panel({ className, ...props }: ComponentProps<'div'>) {
  return <div className={cx(styles.panel, className)} {...props} />;
}

export function PanelHeader({ className, ...props }: ComponentProps<'header'>) {
  return <header className={cx(styles.header, className)} {...props} />;
}

export function PanelBody({ className, ...props }: ComponentProps<'div'>) {
  return <div className={cx(styles.body, className)} {...props} />;
}

export interface WidgetPanelProps extends ComponentProps<'div'> {
  header?: ReactNode;
  footer?: ReactNode;
  /**
   * An element name or a component, `header` if left out. A component receives the header's
   * classes as className and its content as children, so it has to use both.
   */
  headerAs?: ElementType;
  /** Glows under the pointer. */
  isInteractive?: boolean;
  transparent?: boolean;
  headerClassName?: string;
  bodyClassName?: string;
  footerClassName?: string;
}

/** A panel with its header, body and footer in one. */
export function WidgetPanel({
  header,
  footer,
  headerAs: Header = 'header',
  isInteractive,
  transparent,
  headerClassName,
  bodyClassName,
  footerClassName,
  className,
  children,
  ...props
}: WidgetPanelProps) {
  return (
    <Panel
      className={cx(isInteractive && styles.interactive, transparent && styles.transparent, className)}
      {...props}
    >
      {header && <Header className={cx(styles.header, headerClassName)}>{header}</Header>}
      <PanelBody className={cx(styles.widgetBody, bodyClassName)}>{children}</PanelBody>
      {footer && <footer className={cx(styles.footer, footerClassName)}>{footer}</footer>}
    </Panel>
  );
}
