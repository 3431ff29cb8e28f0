import {
  autoPlacement,
  autoUpdate,
  computePosition,
  flip,
  offset,
  type Placement,
  shift,
} from '@floating-ui/react';

export type TooltipPlacement = Placement | 'auto' | 'auto-start' | 'auto-end';
/** In pixels: along the anchor's side, and away from it. */
export type TooltipOffset = readonly [skidding: number, distance: number];

interface Wish {
  placement: TooltipPlacement;
  offset: TooltipOffset;
}

const EDGE = { padding: 10 };
const AUTO_ALIGNMENT = { auto: null, 'auto-start': 'start', 'auto-end': 'end' } as const;

/**
 * Moves the box with its anchor until the result is called. A widget can hide under a pointer that does not
 * move, and then no event comes: `onAnchorGone` tells of it, in the same frame.
 */
export function keepBoxAtAnchor(
  box: HTMLElement,
  anchor: Element,
  wish: Wish,
  onAnchorGone: () => void,
): () => void {
  function follow(): void {
    if (anchor.checkVisibility({ visibilityProperty: true })) {
      void placeBox(box, anchor, wish);
    } else {
      box.style.visibility = 'hidden';
      onAnchorGone();
    }
  }
  // Observers only: a look at every animation frame would cost a tenth of a core while the box is shown.
  const ancestors = new MutationObserver(follow);
  for (let element: Element | null = anchor; element; element = element.parentElement) {
    ancestors.observe(element, { attributes: true });
  }
  const stopFollowing = autoUpdate(anchor, box, follow);
  return () => {
    ancestors.disconnect();
    stopFollowing();
  };
}

async function placeBox(box: HTMLElement, anchor: Element, wish: Wish): Promise<void> {
  const [crossAxis, mainAxis] = wish.offset;
  const side = wish.placement;
  const { x, y, placement } = await computePosition(anchor, box, {
    strategy: 'fixed',
    placement: isAuto(side) ? undefined : side,
    middleware: [
      offset({ mainAxis, crossAxis }),
      isAuto(side)
        ? autoPlacement({ ...EDGE, alignment: AUTO_ALIGNMENT[side] })
        : flip({ ...EDGE, crossAxis: false }),
      shift({ ...EDGE, crossAxis: true }),
    ],
  });
  box.dataset.placement = placement;
  box.style.translate = `${Math.round(x)}px ${Math.round(y)}px`;
}

function isAuto(placement: TooltipPlacement): placement is keyof typeof AUTO_ALIGNMENT {
  return placement in AUTO_ALIGNMENT;
}
