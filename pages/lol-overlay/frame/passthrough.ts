// The one place that decides who gets the mouse. The overlay has it while its key is held, or while the pointer
// is on a shown widget with controls. At all other times it is the game's.

import { useEffect, useState } from 'react';
import { getLolOverlayGameBridge } from '../state/bridge';
import { overlayToggle, useOverlayToggle } from '../state/overlay';

let holderCount = 0;

const setPassthrough = (isOn: boolean) => void getLolOverlayGameBridge().setOverlayPassthrough(isOn);

/** The handlers for a widget's box. The mouse goes back when the pointer leaves, and when the widget hides or goes. */
export function useOverlayPassthrough(takesMouse: boolean) {
  const [isHovered, setIsHovered] = useState(false);
  const isHolding = takesMouse && isHovered;
  useEffect(() => {
    if (!isHolding) return undefined;
    holderCount++;
    setPassthrough(false);
    return () => {
      // Never ask for the mouse here: a release of the key closes the panels before the page hears of it.
      if (--holderCount === 0 && !overlayToggle.get()) setPassthrough(true);
    };
  }, [isHolding]);
  // A box that lost the pointer by hiding hears of no leave, and a box that appears under it of no entry.
  if (isHovered && !takesMouse) setIsHovered(false);
  const enter = () => setIsHovered(true);
  return { onMouseEnter: enter, onMouseMove: enter, onMouseLeave: () => setIsHovered(false) };
}

/**
 * The main process sets the mode itself at each press and release of the overlay key. It knows nothing of a popup
 * under the pointer, of a word of ours that is still on its way, or of a page that was loaded anew. So the page has
 * the last word, once the widgets that the key hides have let go.
 */
export function PassthroughKeeper(): null {
  const isToggled = useOverlayToggle();
  useEffect(() => setPassthrough(holderCount === 0 && !isToggled), [isToggled]);
  return null;
}
