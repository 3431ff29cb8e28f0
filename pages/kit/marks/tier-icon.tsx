/*
 * Draws a tier's icon through Picture and defines the context that says whether tier letters may
 * show. TierIcon doesn't read that context, so the check is up to the views.
 */
import { figmaIcon } from '@corvantile/corv-shared/common/format/figma-icons';
import { createContext } from 'react';
import { Picture, type PictureProps } from '../images/picture';
import { cx } from '../theme/cx';
import styles from './marks.module.css';

/** Whether the TFT views below it show tier letters. */
export const TiersContextProvider = createContext({ isTiersAllowed: true });

/**
 * Upper-cased for the icon's address only: 's' looks up 'S' and keeps 's' as its alt text.
 */
export function TierIcon({ level, className, ...props }: { level: string } & PictureProps) {
  return (
    <Picture
      src={figmaIcon('hex-tiers', level.toUpperCase(), '2')}
      alt={level}
      loading="lazy"
      isCutOut
      className={cx(styles.tier, className)}
      {...props}
    />
  );
}
