import type { TftDimensionsBridge } from '@corvantile/game-tft/overlay/overlay-bridge';
import type { TftWidgetPositionsMap } from '@corvantile/game-tft/overlay/overlay-state';
import { type TftOverlayWidgets, WidgetToZIndexMap } from '@corvantile/game-tft/overlay/widgets';
import { cx } from '@corvantile/kit/theme/cx';
import type { ComponentProps } from 'react';
import { bridge } from '../state/bridge';
import { useTftOverlayWindowDimensions, useTftWidgetPosition } from '../state/layout';
import { CornerHint, useCornerHintsReach } from './corner-hints';
import { isAtFirstPlace, isCornerHint, keepInRoom, useRoom } from './room';
import { WidgetDragWrapper } from './widget-drag-wrapper';
import styles from './frame.module.css';

export interface WidgetBoxProps extends Pick<ComponentProps<'div'>, 'children' | 'className' | 'style'> {
  widget: TftOverlayWidgets;
  /** The setter that moves it. Without one it cannot be dragged. */
  dragWith?: Extract<keyof TftDimensionsBridge, `set${string}Pos`>;
  /** Whether it leaves the game's shop free, wherever its `style` places it. */
  makesWay?: boolean;
  /** Where its right edge stops at the latest, in the units of the scaled root. */
  endsAt?: number;
}

/** A widget's outermost box, on its level. Its `style` places it. */
export function WidgetBox({
  widget,
  dragWith,
  makesWay = false,
  endsAt,
  className,
  style = {},
  children,
}: WidgetBoxProps) {
  const { overlayBounds } = useTftOverlayWindowDimensions();
  const room = useRoom();
  const hintsReach = useCornerHintsReach();
  const inRoom = dragWith && room ? keepInRoom(style, room, { makesWay, hintsReach, endsAt }) : {};
  const box = {
    'data-widget': widget,
    style: { zIndex: WidgetToZIndexMap[widget], ...inRoom, ...style },
    children,
  };
  if (!dragWith) return <div className={cx(styles.box, className)} {...box} />;
  const { dimensionsService } = bridge();
  return (
    <WidgetDragWrapper
      onDrag={(step) => dimensionsService[dragWith](step)}
      onDragStart={() => dimensionsService.startDrag()}
      onDragStop={() => dimensionsService.stopDrag()}
      limitedBounds={overlayBounds}
      className={className}
      {...box}
    />
  );
}

/** A `WidgetBox` at its stored position. A step of a drag draws this box anew, and none of its children. */
export function PlacedWidget({
  position,
  style,
  children,
  ...box
}: WidgetBoxProps & { position: keyof TftWidgetPositionsMap }) {
  const place = useTftWidgetPosition(position);
  const makesWay = isAtFirstPlace(position, place);
  const scale = makesWay ? Number(style?.scale ?? 1) : 0;
  return (
    <WidgetBox makesWay={makesWay} style={{ ...place, ...style }} {...box}>
      {isCornerHint(position) ? <CornerHint scale={scale}>{children}</CornerHint> : children}
    </WidgetBox>
  );
}
