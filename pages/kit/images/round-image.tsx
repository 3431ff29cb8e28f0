/*
 * Draws an image in a disc. The outer span carries the size, the border and the accessible name,
 * and a Picture inside it does the loading. Both ask about failures through useHasFailed, so an
 * error that Picture reports makes this component swap in the placeholder.
 */
import type { ComponentProps, Ref } from 'react';
import { cx } from '../theme/cx';
import { useHasFailed } from './failed-sources';
import { Picture } from './picture';
import styles from './images.module.css';

/**
 * In pixels, since React adds the unit to a bare number in a style.
 */
const BORDER_WIDTHS = { none: 0, 'extra-thin': 1, thin: 2, normal: 3, bold: 4 };
export type BorderSize = keyof typeof BORDER_WIDTHS;

export interface RoundImageProps extends ComponentProps<'span'> {
  /** Without one the disc is empty. */
  src?: string | null;
  /**
   * Goes to the outer span only. The inner Picture gets none, so the name is announced once.
   */
  alt?: string;
  /** In pixels, with the border. Without one the image fills its container. */
  imageSize?: number;
  borderColor?: string;
  borderSize?: BorderSize;
  isGreyscaleImage?: boolean;
  placeholderSrc?: string;
  imgRef?: Ref<HTMLImageElement>;
}

export function RoundImage({
  src,
  alt = '',
  imageSize,
  borderColor,
  borderSize = 'normal',
  isGreyscaleImage,
  placeholderSrc,
  imgRef,
  className,
  style,
  ...props
}: RoundImageProps) {
  // Asked about src, not about the placeholder. When the placeholder fails too, or there is none,
  // Picture falls back to its own empty slot.
  const hasFailed = useHasFailed(src);
  const borderWidth = BORDER_WIDTHS[borderSize];
  return (
    <span
      role="img"
      aria-label={alt}
      className={cx(styles.round, className)}
      style={{ width: imageSize, height: imageSize, borderColor, borderWidth, ...style }}
      {...props}
    >
      <span className={styles.roundFrame}>
        {src && (
          <Picture
            ref={imgRef}
            src={(hasFailed && placeholderSrc) || src}
            loading="lazy"
            className={cx(styles.roundPicture, isGreyscaleImage && styles.grey)}
          />
        )}
      </span>
    </span>
  );
}
