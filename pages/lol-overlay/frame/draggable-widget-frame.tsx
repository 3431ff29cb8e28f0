import type { Point, Size } from '@corvantile/framework/geometry';
import { useOverlayClientResolution, useOverlaySettings, useOverlayToggle } from '../state/overlay';
import { usePixelRatio } from './pixel-ratio';
import { type PositionKey, useSavedWidgetPosition, useSaveWidgetPosition } from './saved-position';
import { WidgetFrame, type WidgetFrameProps } from './widget-frame';

interface Props extends Omit<WidgetFrameProps, 'savedPosition' | 'onDragStop' | 'takesMouse'> {
  positionKey: PositionKey;
  /** Where the widget lies until the player has dragged it, at the overlay's scale. */
  defaultPosition?(screen: Size, scale: number): Point | undefined;
}

/**
 * The frame of a widget that stays on the screen during play. While the overlay key is held it is opaque, takes
 * the mouse and can be dragged, and its place is saved. Otherwise it has `opacity`, and clicks reach the game.
 */
export function DraggableWidgetFrame({
  positionKey,
  defaultPosition,
  opacity,
  isDraggable,
  ...frame
}: Props) {
  const isToggled = useOverlayToggle();
  const { scale } = useOverlaySettings();
  const resolution = useOverlayClientResolution();
  const ratio = usePixelRatio();
  const saved = useSavedWidgetPosition(positionKey, ratio);
  const save = useSaveWidgetPosition(positionKey, ratio);
  if (!resolution) return null;
  const screen = { width: resolution.logicalWidth, height: resolution.logicalHeight };
  const isInteractive = isDraggable ?? isToggled;
  return (
    <WidgetFrame
      {...frame}
      savedPosition={saved ?? defaultPosition?.(screen, scale)}
      opacity={isToggled ? 1 : opacity}
      takesMouse={isInteractive}
      isDraggable={isInteractive}
      onDragStop={save}
    />
  );
}
