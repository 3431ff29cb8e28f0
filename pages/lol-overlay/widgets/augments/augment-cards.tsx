import type { Size } from '@corvantile/framework/geometry';
import { cx } from '@corvantile/kit/theme/cx';
import type { ComponentProps, ReactNode } from 'react';
import type { WidgetLayoutConfig } from '../../frame/layout';
import { WidgetFrame } from '../../frame/widget-frame';
import { useOverlayClientResolution, useOverlaySettings } from '../../state/overlay';
import type { CardPlaces } from './card-places';
import styles from './augments.module.css';

const LAYOUT: WidgetLayoutConfig = {
  dimensions: ({ screenWidth, screenHeight }) => ({ width: screenWidth, height: screenHeight / 2 }),
  zIndex: 100,
};

interface LayerProps {
  place: (screen: Size) => CardPlaces;
  /** From the left; nothing for an augment that we don't know. */
  cards: ReactNode[];
}

/** The overlay's scale changes the cards' size, never their places. The player's click is for the game's card. */
export function AugmentCardsLayer({ place, cards }: LayerProps) {
  const screen = useOverlayClientResolution();
  const settings = useOverlaySettings();
  if (!screen) return null;
  const { centers, y, anchor, scale } = place({ width: screen.logicalWidth, height: screen.logicalHeight });
  return (
    <WidgetFrame widgetConfig={LAYOUT} scale={1} takesMouse={false}>
      {cards.map((card, index) => (
        <div
          key={index}
          className={cx(styles.place, styles[anchor])}
          style={{ left: centers[index], top: y, scale: scale * settings.scale }}
        >
          {card}
        </div>
      ))}
    </WidgetFrame>
  );
}

/** With a tag on its top edge, it is the one to take. */
export function AugmentCard({
  tag,
  className,
  children,
  ...props
}: ComponentProps<'div'> & { tag?: string }) {
  return (
    <article className={cx(styles.card, tag && styles.best, className)} {...props}>
      {tag && <span className={styles.tag}>{tag}</span>}
      {children}
    </article>
  );
}
