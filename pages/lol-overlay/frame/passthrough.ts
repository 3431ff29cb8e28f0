// The one place that decides who gets the mouse. The overlay has it while its key is held, or while the pointer
// is on a shown widget with controls. At all other times it is the game's.

import { useEffect, useState } from 'react';
import { getLolOverlayGameBridge } from '../state/bridge';
import { overlayToggle } from '../state/overlay';

let holderCount = 0;

function tellWindow(): void {
  void getLolOverlayGameBridge().setOverlayPassthrough(holderCount === 0 && !overlayToggle.get());
}

/** The handlers for a widget's box. The mouse goes back when the pointer leaves, and when the widget hides or goes. */
export function useOverlayPassthrough(takesMouse: boolean) {
  const [isHovered, setIsHovered] = useState(false);
  const isHolding = takesMouse && isHovered;
  useEffect(() => {
    if (!isHolding) return undefined;
    holderCount++;
    tellWindow();
    return () => {
      holderCount--;
      tellWindow();
    };
  }, [isHolding]);
  // A box that lost the pointer by hiding hears of no leave, and a box that appears under it of no entry.
  if (isHovered && !takesMouse) setIsHovered(false);
  const enter = () => setIsHovered(true);
  return { onMouseEnter: enter, onMouseMove: enter, onMouseLeave: () => setIsHovered(false) };
}

/**
 * The main process sets the mode itself at each press and release of the overlay key. It knows nothing of a
 * popup under the pointer, nor of a word of ours that is still on its way, so the page has the last word.
 */
export function usePassthroughKeeper(): void {
  useEffect(() => overlayToggle.subscribe(tellWindow), []);
}
