import { isWebAddress } from '@corvantile/framework/text/origins';
import type { ComponentProps } from 'react';
import { cx } from '../theme/cx';
import { reportFailure, useHasFailed } from './failed-sources';
import styles from './images.module.css';

/** An image without any source would be drawn with the browser's own frame and broken glyph. */
export const NOTHING =
  'data:image/svg+xml,%3Csvg xmlns="http://www.w3.org/2000/svg" width="1" height="1"/%3E';

export interface PictureProps extends Omit<ComponentProps<'img'>, 'src'> {
  src?: string | null;
  /** Width and height in pixels, unless a class gives them. */
  size?: number;
  /** For a picture with a shape of its own, such as a badge: no fill behind it. */
  isCutOut?: boolean;
}

/** A picture in a fixed box. While it loads, when it fails and without a source, the box stays as an empty slot. */
export function Picture({
  src,
  size,
  isCutOut,
  alt = '',
  className,
  style,
  onError,
  ...props
}: PictureProps) {
  const hasFailed = useHasFailed(src);
  const source = src && !hasFailed && isWebAddress(src) ? src : undefined;
  return (
    <img
      src={source ?? NOTHING}
      data-failed-src={hasFailed ? src : undefined}
      alt={source ? alt : ''}
      className={cx(styles.picture, !isCutOut && styles.filled, className)}
      style={{ width: size, height: size, ...style }}
      onError={(event) => {
        if (source) reportFailure(source);
        onError?.(event);
      }}
      {...props}
    />
  );
}
