import type { TftDimensionsBridge } from '@corvantile/game-tft/overlay/overlay-bridge';
import type { TftWidgetPositionsMap } from '@corvantile/game-tft/overlay/overlay-state';
import { type TftOverlayWidgets, WidgetToZIndexMap } from '@corvantile/game-tft/overlay/widgets';
import { cx } from '@corvantile/kit/theme/cx';
import type { ComponentProps } from 'react';
import { bridge } from '../state/bridge';
import { useTftOverlayWindowDimensionsElectron, useTftWidgetPositionElectron } from '../state/layout';
import { WidgetDragWrapper } from './widget-drag-wrapper';
import styles from './frame.module.css';

export interface WidgetBoxProps extends Pick<ComponentProps<'div'>, 'children' | 'className' | 'style'> {
  widget: TftOverlayWidgets;
  /** The setter that moves it. Without one it cannot be dragged. */
  dragWith?: Extract<keyof TftDimensionsBridge, `set${string}Pos`>;
}

/** A widget's outermost box, on its level. Its `style` places it. */
export function WidgetBox({ widget, dragWith, className, style, children }: WidgetBoxProps) {
  const { overlayBounds } = useTftOverlayWindowDimensionsElectron();
  const box = { 'data-widget': widget, style: { zIndex: WidgetToZIndexMap[widget], ...style }, children };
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
  ...box
}: WidgetBoxProps & { position: keyof TftWidgetPositionsMap }) {
  return <WidgetBox style={{ ...useTftWidgetPositionElectron(position), ...style }} {...box} />;
}
