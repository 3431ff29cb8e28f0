import type { Point, Size } from '@corvantile/framework/geometry';
import { WidgetErrorBoundary } from '@corvantile/kit/page/widget-error-boundary';
import { cx } from '@corvantile/kit/theme/cx';
import { TooltipsContextProvider } from '@corvantile/kit/tooltip/tooltip-box';
import { type CSSProperties, type ReactNode, useMemo, useRef, useState } from 'react';
import { useOverlayClientResolution, useOverlaySettings } from '../state/overlay';
import { computeWidgetLayout, hasRoom, type WidgetLayoutConfig } from './layout';
import { useOverlayPassthrough } from './passthrough';
import { useFramePosition } from './use-frame-position';
import styles from './widget-frame.module.css';

export interface WidgetFrameProps {
  widgetConfig: WidgetLayoutConfig;
  /** The content stays mounted, and keeps its state. */
  hidden?: boolean;
  /** False for a widget without controls: every click on it reaches the game. */
  takesMouse?: boolean;
  /** Both are the player's overlay settings unless given. */
  scale?: number;
  opacity?: number;
  /** Replaces the configuration's offsets. */
  savedPosition?: Point;
  isDraggable?: boolean;
  onDragStop?(position: Point): void;
  /** What the box must stay in, if not the screen. */
  limitedBounds?: Size;
  className?: string;
  style?: CSSProperties;
  children?: ReactNode;
}

/** The box that every widget is drawn in: placed, scaled and kept on the screen. Nothing until that is known. */
export function WidgetFrame(props: WidgetFrameProps) {
  const screen = useOverlayClientResolution();
  if (!screen) return null;
  return <PlacedFrame {...props} screenSize={{ width: screen.logicalWidth, height: screen.logicalHeight }} />;
}

function PlacedFrame({ screenSize, ...props }: WidgetFrameProps & { screenSize: Size }) {
  const settings = useOverlaySettings();
  const { widgetConfig: config, savedPosition, onDragStop, limitedBounds: bounds = screenSize } = props;
  const { scale: userScale = settings.scale, opacity = settings.opacity } = props;
  const [hasFailed, setHasFailed] = useState(false);
  const isShown = !props.hidden && !hasFailed && hasRoom(bounds);
  const takesMouse = isShown && (props.takesMouse ?? true);

  const box = useRef<HTMLDivElement>(null);
  const layout = computeWidgetLayout({ config, screenSize, userScale, savedPosition });
  const { position, ...drag } = useFramePosition({ box, layout, bounds, savedPosition, onDragStop });
  const hoverHandlers = useOverlayPassthrough(takesMouse);
  const { contentScale: scale, finalDimensions: size } = layout;
  const tooltips = useMemo(() => ({ scale }), [scale]);

  return (
    <div
      ref={box}
      className={cx(styles.frame, props.className)}
      style={{
        ...size,
        transform: `translate(${toWholePixels(position.x)}px, ${toWholePixels(position.y)}px)`,
        visibility: isShown ? undefined : 'hidden',
        zIndex: isShown ? config.zIndex : -1,
        opacity,
        ...props.style,
      }}
      {...hoverHandlers}
      onMouseDown={props.isDraggable ? drag.startDragHandler : undefined}
      onClickCapture={drag.swallowDragClick}
    >
      <div
        className={cx(styles.content, takesMouse && styles.takesMouse)}
        style={{ width: size.width / scale, height: size.height / scale, transform: `scale(${scale})` }}
      >
        <TooltipsContextProvider value={tooltips}>
          <WidgetErrorBoundary onError={() => setHasFailed(true)}>{props.children}</WidgetErrorBoundary>
        </TooltipsContextProvider>
      </div>
    </div>
  );
}

/** A layer that lies between two of the display's pixels is drawn blurred. */
const toWholePixels = (length: number) => Math.round(length * devicePixelRatio) / devicePixelRatio;
