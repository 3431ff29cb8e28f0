import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { commonAsset } from '../images/addresses';
import { Icon, type IconProps } from '../images/icon';
import { cx } from '../theme/cx';
import styles from './marks.module.css';

// @unused
export function LoadingDots() {
  return (
    <div className={styles.dots}>
      <span />
      <span />
      <span />
    </div>
  );
}

/** Takes the colour of the text around it, so that it shows on a gold button too. */
export function LoadingSpinner({
  size = 'H16',
  className,
  ...props
}: { size?: 'H16' | 'H24' } & Omit<IconProps, 'src' | 'size'>) {
  return (
    <Icon
      src={commonAsset('icons/spinner.svg')}
      alt={t('Loading icon')}
      aria-hidden
      size={size === 'H24' ? 24 : 16}
      className={cx(styles.spinner, className)}
      {...props}
    />
  );
}
