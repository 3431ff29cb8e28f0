/*
 * Draws the overlay's content in one box scaled to the game's window, and passes that scale to the
 * tooltips. Window size, scale and toggle together decide whether the box gets its geometry or is
 * hidden.
 */
import { TooltipsContextProvider } from '@corvantile/kit/tooltip/tooltip-box';
import { type ReactNode, useEffect, useMemo } from 'react';
import { useTftOverlayWindowDimensions } from '../state/layout';
import { useTftOverlayToggle } from '../state/settings';
import { CornerHintsContext } from './corner-hints';
import { useOverlayScale } from './overlay-scale';
import styles from './frame.module.css';

/** Covers the game's window. Its content is laid out for a game 1920 pixels wide, and stays mounted while hidden. */
export function ScaledRoot({ children }: { children: ReactNode }) {
  const { overlaySize } = useTftOverlayWindowDimensions();
  const scale = useOverlayScale();
  const isShown = useTftOverlayToggle();
  // A scale of 0 becomes 1 here. The memo keeps the object's identity, so a render at the same
  // scale doesn't notify the context's consumers.
  const tooltips = useMemo(() => ({ scale: scale || 1 }), [scale]);
  useDisableContextMenu();
  // Dividing by the scale makes the drawn box fill the window again: 960 × 540 at scale 0.5 gives
  // a box of 1920 × 1080.
  const geometry =
    overlaySize && scale > 0 && isShown
      ? { width: overlaySize.width / scale, height: overlaySize.height / scale, transform: `scale(${scale})` }
      : { display: 'none' };
  return (
    <TooltipsContextProvider value={tooltips}>
      <div className={styles.root} style={geometry}>
        <CornerHintsContext>{children}</CornerHintsContext>
      </div>
    </TooltipsContextProvider>
  );
}

export function useDisableContextMenu(): void {
  useEffect(() => {
    const cancel = (event: Event) => event.preventDefault();
    window.addEventListener('contextmenu', cancel);
    return () => window.removeEventListener('contextmenu', cancel);
  }, []);
}
