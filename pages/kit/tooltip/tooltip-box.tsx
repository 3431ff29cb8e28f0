import {
  createContext,
  type CSSProperties,
  type ReactNode,
  use,
  useEffectEvent,
  useLayoutEffect,
  useState,
} from 'react';
import { createPortal } from 'react-dom';
import { useTimeout } from '../store/time';
import { keepBoxAtAnchor, type TooltipOffset, type TooltipPlacement } from './place-box';
import styles from './tooltip.module.css';

/** `scale` is the factor at which the window is drawn; the boxes lie outside it and must follow. */
export const TooltipsContextProvider = createContext<{ scale?: number }>({});

/** Time for the pointer to cross the gap between the anchor and an interactive box. */
const CROSSING_MS = 200;

interface Props {
  anchor: Element;
  /** The pointer has left the anchor. */
  isLeft?: boolean;
  onHide: () => void;
  tooltipFn: () => ReactNode;
  placement?: TooltipPlacement;
  offset?: TooltipOffset;
  interactive?: boolean;
  className?: string;
  style?: CSSProperties;
}

/** Drawn above all widgets, where none of them clips or scales it. */
export function TooltipBox({
  anchor,
  isLeft,
  onHide,
  tooltipFn,
  placement = 'top',
  offset: [skidding, distance] = [0, 10],
  interactive,
  className = styles.tooltipBoxCompact,
  style,
}: Props) {
  const { scale = 1 } = use(TooltipsContextProvider);
  const [box, setBox] = useState<HTMLElement | null>(null);
  const [isHovered, setIsHovered] = useState(false);
  const hide = useEffectEvent(onHide);
  useTimeout(onHide, isLeft && !isHovered ? CROSSING_MS : null);
  useLayoutEffect(() => {
    if (!box) return undefined;
    return keepBoxAtAnchor(box, anchor, { placement, offset: [skidding, distance * scale] }, () => hide());
  }, [box, anchor, placement, skidding, distance, scale]);

  const content = tooltipFn();
  if (!content && content !== 0) return null;
  return createPortal(
    <div
      ref={setBox}
      role="tooltip"
      className={styles.place}
      style={{ pointerEvents: interactive ? 'auto' : 'none' }}
      onMouseEnter={() => setIsHovered(true)}
      onMouseLeave={() => setIsHovered(false)}
      onClick={(event) => event.stopPropagation()}
    >
      <div className={className} style={{ zoom: scale, ...style }}>
        {content}
      </div>
    </div>,
    document.body,
  );
}
