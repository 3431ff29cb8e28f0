/*
 * Draws the kit's buttons and reports their clicks to analytics. `Button` turns a colour and a
 * size into classes and an analytics type, then leaves the click to `BaseButton`, which drops it
 * while loading and otherwise runs the caller's handler before the report.
 */
import { Analytics } from '@corvantile/corv-shared/common/analytics/analytics';
import type { AnalyticsProps } from '@corvantile/corv-shared/common/types/analytics-client.types';
import type { ButtonTypes } from '@corvantile/corv-shared/common/types/analytics.types';
import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { type ComponentProps, memo, type ReactNode } from 'react';
import { LoadingSpinner } from '../marks/loading';
import { cx } from '../theme/cx';
import styles from './button.module.css';

export const ButtonColor = {
  primary: 'primary',
  secondary: 'secondary',
  tertiary: 'tertiary',
  error: 'error',
  success: 'success',
} as const;
export type ButtonColor = EnumValue<typeof ButtonColor>;

export const ButtonSize = { H32: 'H32', H40: 'H40', H48: 'H48' } as const;
export type ButtonSize = EnumValue<typeof ButtonSize>;

/**
 * `Button` looks its type up here by colour, so a new `ButtonColor` needs an entry here too.
 */
const ANALYTICS_TYPES = {
  primary: 'Primary',
  secondary: 'Secondary',
  tertiary: 'Tertiary',
  error: 'Error',
  success: 'Success',
} as const;

export interface BaseButtonProps extends ComponentProps<'button'> {
  /** Clicks do nothing meanwhile. */
  loading?: boolean;
  analyticsButtonType?: ButtonTypes;
  analyticsButtonName?: string;
  analyticsProps?: AnalyticsProps;
}

/** A button without a look, which reports its clicks. */
export function BaseButton({
  loading,
  analyticsButtonType,
  analyticsButtonName,
  analyticsProps,
  onClick,
  className,
  ...props
}: BaseButtonProps) {
  return (
    <button
      type="button"
      aria-busy={loading}
      className={cx(loading && styles.loading, className)}
      onClick={(event) => {
        // The button is not disabled while loading, so the click still arrives. Preventing the
        // default also holds back a submit if the caller has passed `type="submit"`.
        if (loading) return event.preventDefault();
        onClick?.(event);
        // Comes after the handler, so a handler that throws leaves the click unreported.
        Analytics.buttons.clicked(analyticsButtonType, analyticsButtonName, analyticsProps);
      }}
      {...props}
    />
  );
}

/**
 * The analytics type is left out because the colour decides it, and the native `color` because its
 * plain string is narrowed here.
 */
export interface ButtonProps extends Omit<BaseButtonProps, 'color' | 'analyticsButtonType'> {
  color?: ButtonColor;
  size?: ButtonSize;
  leftIcon?: ReactNode;
  buttonContentClassName?: string;
}

export const Button = memo(function Button({
  color = 'primary',
  size = 'H40',
  leftIcon,
  buttonContentClassName,
  className,
  children,
  ...props
}: ButtonProps) {
  // Takes the place of the left icon if there is one, and otherwise lies in a cover beside the
  // label, which stays rendered.
  const spinner = props.loading && <LoadingSpinner size={size === 'H48' ? 'H24' : 'H16'} />;
  return (
    <BaseButton
      {...props}
      analyticsButtonType={ANALYTICS_TYPES[color]}
      className={cx(styles.button, styles[color], styles[size], className)}
    >
      {leftIcon && <span className={styles.icon}>{spinner || leftIcon}</span>}
      <span className={cx(styles.label, buttonContentClassName)}>{children}</span>
      {spinner && !leftIcon && <span className={styles.cover}>{spinner}</span>}
    </BaseButton>
  );
});
