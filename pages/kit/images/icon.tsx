import type { ComponentProps } from 'react';
import { cx } from '../theme/cx';
import { useHasMaskFailed } from './failed-sources';
import { NOTHING } from './picture';
import styles from './images.module.css';

export interface IconProps extends ComponentProps<'span'> {
  src: string;
  /** In pixels; 16 unless a class says otherwise. */
  size?: number;
  /** Without one the icon is decoration. */
  alt?: string;
}

/** The shape of an icon file, in the colour of the text around it or in `color`. */
export function Icon({ src, size, alt, color, className, style, ...props }: IconProps) {
  // The browser loads a failed mask anew only after another one.
  const mask = useHasMaskFailed(src) ? NOTHING : src;
  return (
    <span
      role={alt ? 'img' : undefined}
      aria-label={alt}
      className={cx(styles.icon, className)}
      style={{ maskImage: `url(${JSON.stringify(mask)})`, width: size, height: size, color, ...style }}
      {...props}
    />
  );
}
