import type { CSSProperties } from 'react';
import { Icon } from '../images/icon';
import { cx } from '../theme/cx';
import { tftSynergyIcon } from './addresses';
import type { SynergyRef } from './records';
import styles from './icons.module.css';

/** A class: the many-coloured ring around a round, positioned box. */
export const { headlinerSynergyRing } = styles;

export interface TftSynergyIconProps extends SynergyRef {
  gameSet: string;
  isHeadlinerSynergy?: boolean;
  className?: string;
  style?: CSSProperties;
}

export function TftSynergyIcon({
  gameSet,
  slug,
  name,
  isActive,
  isHeadlinerSynergy,
  className,
  style,
}: TftSynergyIconProps) {
  return (
    <span
      className={cx(styles.disc, isHeadlinerSynergy && headlinerSynergyRing, className)}
      style={style}
      data-inactive={isActive === false || undefined}
    >
      {slug && <Icon src={tftSynergyIcon(gameSet, slug)} alt={name ?? undefined} size={15} />}
    </span>
  );
}

/** The filter for an icon that stands on the background of a synergy's grade. */
// @unused
export function synergyStyleIconFilter(color?: string | null): string {
  if (!color) return 'brightness(0) invert(58%)';
  return color === 'platinum' ? 'brightness(0) invert(12%)' : 'brightness(0) invert(96%)';
}
