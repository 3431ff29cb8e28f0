import {
  isDraggable,
  type PlacedTftWidgetName,
  TFT_WIDGETS,
  type TftWidgetName,
} from '@corvantile/game-tft/overlay/widgets';
import { cx } from '@corvantile/kit/theme/cx';
import type { ComponentProps } from 'react';
import { bridge } from '../state/bridge';
import { useTftOverlayWindowDimensions, useWidgetPlace } from '../state/layout';
import { CornerHint, useCornerHintsReach } from './corner-hints';
import { isAtFirstPlace, isCornerHint, keepInRoom, useRoom } from './room';
import { WidgetDragWrapper } from './widget-drag-wrapper';
import styles from './frame.module.css';

export interface WidgetBoxProps extends Pick<ComponentProps<'div'>, 'children' | 'className' | 'style'> {
  widget: TftWidgetName;
  /** Whether it leaves the game's shop free, wherever its `style` places it. */
  makesWay?: boolean;
  /** Where its right edge stops at the latest, in the units of the scaled root. */
  endsAt?: number;
}

/** A widget's outermost box, on its level. Its `style` places it. The table of the widgets tells whether it can be dragged. */
export function WidgetBox({
  widget,
  makesWay = false,
  endsAt,
  className,
  style = {},
  children,
}: WidgetBoxProps) {
  const { overlayBounds } = useTftOverlayWindowDimensions();
  const room = useRoom();
  const hintsReach = useCornerHintsReach();
  const inRoom = isDraggable(widget) && room ? keepInRoom(style, room, { makesWay, hintsReach, endsAt }) : {};
  const box = {
    'data-widget': widget,
    style: { zIndex: TFT_WIDGETS[widget].zIndex, ...inRoom, ...style },
    children,
  };
  if (!isDraggable(widget)) return <div className={cx(styles.box, className)} {...box} />;
  const { dimensionsService } = bridge();
  return (
    <WidgetDragWrapper
      onDrag={(step) => dimensionsService.moveWidget(widget, step)}
      onDragStart={() => dimensionsService.startDrag()}
      onDragStop={() => dimensionsService.stopDrag()}
      limitedBounds={overlayBounds}
      className={className}
      {...box}
    />
  );
}

/** A `WidgetBox` at its stored place. A step of a drag draws this box anew, and none of its children. */
export function PlacedWidget({
  widget,
  style,
  children,
  ...box
}: WidgetBoxProps & { widget: PlacedTftWidgetName }) {
  const place = useWidgetPlace(widget);
  const makesWay = isAtFirstPlace(widget, place);
  const scale = makesWay ? Number(style?.scale ?? 1) : 0;
  return (
    <WidgetBox widget={widget} makesWay={makesWay} style={{ ...place, ...style }} {...box}>
      {isCornerHint(widget) ? <CornerHint scale={scale}>{children}</CornerHint> : children}
    </WidgetBox>
  );
}
