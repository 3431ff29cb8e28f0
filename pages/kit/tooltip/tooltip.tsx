import {
  cloneElement,
  type CSSProperties,
  type DOMAttributes,
  type ReactElement,
  type ReactNode,
  useState,
} from 'react';
import type { TooltipOffset, TooltipPlacement } from './place-box';
import { TooltipBox } from './tooltip-box';
import styles from './tooltip.module.css';

export const { tooltipBoxCompact, tooltipBoxRaised, tooltipBoxTransparent } = styles;

type AnchorProps = DOMAttributes<Element>;

export interface TooltipProps {
  /** Called only while the box is shown. An empty result draws no box. */
  tooltipFn: () => ReactNode;
  /** One element, or a view that hands its mouse and focus handlers on to one. */
  children: ReactElement<AnchorProps>;
  placement?: TooltipPlacement;
  offset?: TooltipOffset;
  /** The box stays while the pointer is over it. */
  interactive?: boolean;
  hideOnClick?: boolean;
  isDisabled?: boolean;
  /** The look of the box, `tooltipBoxCompact` by default. */
  className?: string;
  style?: CSSProperties;
}

/** At rest a tooltip is one state and five handlers: all else exists only while its box is shown. */
export function Tooltip({ children, hideOnClick = true, isDisabled, ...box }: TooltipProps) {
  const [shown, setShown] = useState<{ anchor: Element; isLeft?: boolean } | null>(null);
  const hide = () => setShown(null);
  const own = children.props;
  const handlers: AnchorProps = {
    onMouseEnter(event) {
      own.onMouseEnter?.(event);
      setShown({ anchor: event.currentTarget });
    },
    onMouseLeave(event) {
      own.onMouseLeave?.(event);
      setShown(box.interactive && shown ? { ...shown, isLeft: true } : null);
    },
    onFocus(event) {
      own.onFocus?.(event);
      if (event.target.matches(':focus-visible')) setShown({ anchor: event.currentTarget });
    },
    onBlur(event) {
      own.onBlur?.(event);
      if (!shown?.isLeft) hide();
    },
    onClick(event) {
      own.onClick?.(event);
      if (hideOnClick) hide();
    },
  };
  return (
    <>
      {cloneElement(children, handlers)}
      {shown && !isDisabled && <TooltipBox {...box} {...shown} onHide={hide} />}
    </>
  );
}
