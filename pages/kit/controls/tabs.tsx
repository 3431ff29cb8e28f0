/*
 * Shares the chosen value of a tab row through a context, so that tabs may sit at any depth below
 * it. `Tabs` holds no state: it passes down `value`, `onChange` and `variant`, and a `Tab`
 * compares its own value with the active one. A click goes from the tab through the context to the
 * caller, whose new `value` then redraws the row.
 */
import { Analytics } from '@corvantile/corv-shared/common/analytics/analytics';
import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { type ComponentProps, createContext, type MouseEvent, type ReactNode, use } from 'react';
import { systemIcon } from '../images/addresses';
import { Icon } from '../images/icon';
import { Badge, type BadgeType } from '../marks/badge';
import { cx } from '../theme/cx';
import { Tooltip } from '../tooltip/tooltip';
import { AppLink } from './app-link';
import styles from './tabs.module.css';

export const TabsVariant = { Page: 'page', Content: 'content' } as const;
export type TabsVariant = EnumValue<typeof TabsVariant>;

interface TabsState {
  activeTab: unknown;
  /**
   * The method syntax matters: TypeScript compares its parameter loosely, so a handler for the
   * narrower `Value` of `Tabs` fits. Written as a function property it would be refused under
   * strict function types.
   */
  onChange?(value: unknown): void;
  variant: TabsVariant;
}

/**
 * What a tab outside `Tabs` gets: there is no `onChange`, so its click selects nothing.
 */
const TabsContext = createContext<TabsState>({ activeTab: '', variant: TabsVariant.Content });

export interface TabsProps<Value> extends Omit<ComponentProps<'div'>, 'onChange'> {
  variant?: TabsVariant;
  value: Value;
  onChange?: (value: Value) => void;
}

export function Tabs<Value>({
  variant = TabsVariant.Content,
  value,
  onChange,
  className,
  ...props
}: TabsProps<Value>) {
  return (
    <TabsContext value={{ activeTab: value, onChange, variant }}>
      <div role="tablist" className={cx(styles.tabs, className)} {...props} />
    </TabsContext>
  );
}

export interface TabProps {
  value: unknown;
  label: ReactNode;
  isDisabled?: boolean;
  link?: { to?: string; isExternal?: boolean };
  leftImageUrl?: string;
  leftImageFn?: (state: { isActive: boolean; isDisabled: boolean }) => ReactNode;
  tag?: BadgeType;
  tooltipFn?: () => ReactNode;
  tooltipIcon?: string;
  onTooltipIconClick?: () => void;
  isTooltipInteractive?: boolean;
  hint?: ReactNode;
  /** Runs on a disabled tab too. */
  onClick?: (event: MouseEvent) => void;
  /** The id of the tab's button. */
  anchor?: string;
  className?: string;
}

export function Tab(props: TabProps) {
  const { value, isDisabled = false, link } = props;
  const { activeTab, onChange, variant } = use(TabsContext);
  // Strict equality, so an object value must be the same instance in `Tabs` and `Tab`; an equal
  // copy leaves the tab inactive.
  const isActive = activeTab === value;
  const attributes = {
    role: 'tab',
    'aria-selected': isActive,
    'aria-disabled': isDisabled,
    tabIndex: isDisabled ? -1 : 0,
    className: cx(styles.tab, styles[variant], props.className),
    children: <TabContent {...props} isActive={isActive} />,
    // A disabled tab is only marked with `aria-disabled`, hence its clicks still arrive here. The
    // tab's own handler runs first; the disabled case then cancels the browser's default action,
    // such as following a link, and stops before analytics and `onChange`. A click on the tab that
    // is already active is passed on like any other.
    onClick(event: MouseEvent) {
      props.onClick?.(event);
      if (isDisabled) return event.preventDefault();
      Analytics.tab.clicked(variant, String(value));
      onChange?.(value);
    },
  };
  // The link doesn't get `anchor`; only the button takes it as its id.
  if (link?.to) return <AppLink to={link.to} isExternal={link.isExternal} {...attributes} />;
  return <button type="button" id={props.anchor} {...attributes} />;
}

function TabContent({
  isActive,
  isDisabled = false,
  leftImageUrl,
  tooltipFn,
  tag,
  ...props
}: TabProps & { isActive: boolean }) {
  return (
    <>
      {props.leftImageFn?.({ isActive, isDisabled })}
      {leftImageUrl && <Icon src={leftImageUrl} role="presentation" />}
      <span className="ellipsis">{props.label}</span>
      {tooltipFn && (
        <Tooltip tooltipFn={tooltipFn} interactive={props.isTooltipInteractive}>
          <Icon
            src={props.tooltipIcon ?? systemIcon('info')}
            alt="tooltip"
            onClick={props.onTooltipIconClick}
          />
        </Tooltip>
      )}
      {tag && <Badge type={tag} />}
      {props.hint}
    </>
  );
}
