/*
 * Puts off an image's download until its element is within 250 px of the viewport, then keeps it
 * in the page's cache. A failure goes to the shared list of failed sources, which blanks the image
 * in other views too and brings it back when a later attempt succeeds.
 */
import { isWebAddress } from '@corvantile/framework/text/origins';
import { type ComponentProps, useEffect, useRef, useState } from 'react';
import { cx } from '../theme/cx';
import { reportFailure, useHasFailed } from './failed-sources';
import { getImageCache, prefetchImage } from './image-cache';
import styles from './images.module.css';

export interface CachedImageProps extends Omit<ComponentProps<'img'>, 'ref'> {
  src: string;
}

/** Fills its container. It loads when it comes near the screen, and shows at once what the page's cache holds. */
// @unused
export function CachedImage({ src, alt = '', className, onError, ...props }: CachedImageProps) {
  const ref = useRef<HTMLImageElement>(null);
  // Read at the first render only. Once true it stays so, and a new `src` then loads without
  // waiting for the element to come near.
  const [isDue, setIsDue] = useState(() => getImageCache().isImageCached(src));
  const hasFailed = useHasFailed(src);

  useEffect(() => {
    // Being due ends the observing: the clean-up of the previous run has disconnected the
    // observer, and no new one is made.
    if (isDue) return prefetchImage(src);
    const observer = new IntersectionObserver(
      (entries) => setIsDue(entries.some((entry) => entry.isIntersecting)),
      { rootMargin: '250px' },
    );
    if (ref.current) observer.observe(ref.current);
    return () => observer.disconnect();
  }, [isDue, src]);

  // An address that isn't a web address never reaches the element, even when it is due.
  const isShown = isDue && !hasFailed && isWebAddress(src);
  return (
    <img
      ref={ref}
      src={isShown ? src : undefined}
      alt={alt}
      loading="lazy"
      className={cx(styles.cached, !isShown && styles.absent, className)}
      onError={(event) => {
        reportFailure(src);
        onError?.(event);
      }}
      {...props}
    />
  );
}
