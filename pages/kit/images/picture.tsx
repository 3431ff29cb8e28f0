import { isWebAddress } from '@corvantile/framework/text/origins';
import { type ComponentProps, useState } from 'react';
import { cx } from '../theme/cx';
import styles from './images.module.css';

/** An image without any source would be drawn with the browser's own frame and broken glyph. */
const NOTHING = 'data:image/svg+xml,%3Csvg xmlns="http://www.w3.org/2000/svg" width="1" height="1"/%3E';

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
  const [failedSrc, setFailedSrc] = useState<string>();
  const source = src && src !== failedSrc && isWebAddress(src) ? src : undefined;
  return (
    <img
      src={source ?? NOTHING}
      data-failed-src={src === failedSrc ? src : undefined}
      alt={source ? alt : ''}
      className={cx(styles.picture, !isCutOut && styles.filled, className)}
      style={{ width: size, height: size, ...style }}
      onError={(event) => {
        setFailedSrc(source);
        onError?.(event);
      }}
      {...props}
    />
  );
}
