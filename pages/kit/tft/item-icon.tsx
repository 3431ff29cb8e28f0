/*
 * Draws one item's image in a coloured frame, or an empty box when the slug is missing. The
 * caller's `style` is merged after the border colour and so wins over it, and the remaining image
 * props are spread last.
 */
import type { ComponentProps } from 'react';
import { Picture } from '../images/picture';
import { cx } from '../theme/cx';
import { tftGameItemImage } from './addresses';
import type { ItemRef } from './records';
import styles from './icons.module.css';

const BORDER_COLORS = {
  gold: 'var(--general-gold-200)',
  pink: 'rgb(229, 71, 135)',
  green: 'rgb(29, 196, 155)',
  blue: 'var(--greeny-blue)',
  purple: '#231d4d',
};
export type ItemBorderColor = keyof typeof BORDER_COLORS;

export interface TftItemIconProps extends ItemRef, Omit<ComponentProps<'img'>, 'onClick'> {
  gameSet: string;
  /** In pixels; 3em unless a class says otherwise. */
  size?: number;
  borderColor?: ItemBorderColor;
  /**
   * Gets the slug in place of the mouse event. The handler checks the slug first, so a click on an
   * empty slot calls nothing.
   */
  onClick?: (slug: string) => void;
}

/** Without a slug it is an empty slot. */
export function TftItemIcon({
  gameSet,
  slug,
  name,
  borderColor = 'gold',
  onClick,
  className,
  style,
  ...props
}: TftItemIconProps) {
  return (
    <Picture
      src={slug && tftGameItemImage(gameSet, slug)}
      alt={name ?? slug ?? ''}
      className={cx(styles.item, !slug && styles.empty, className)}
      style={{ borderColor: slug ? BORDER_COLORS[borderColor] : undefined, ...style }}
      onClick={() => slug && onClick?.(slug)}
      {...props}
    />
  );
}
