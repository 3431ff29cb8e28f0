import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { Size } from '@corvantile/framework/geometry';
import { useTftOverlayWindowDimensions } from '../state/layout';
import { useTftOverlayScale } from '../state/settings';

export const OVERLAY_REFERENCE_WIDTH = 1920;
export const OVERLAY_REFERENCE_HEIGHT = 300;

/** A smaller game shrinks the widgets; only the player's own scale enlarges them. 0 while the size is unknown. */
export function calcOverlayScale(size: Nullable<Partial<Size>>, userScale: number): number {
  const { width = 0, height = 0 } = size ?? {};
  return Math.min(width / OVERLAY_REFERENCE_WIDTH, height / OVERLAY_REFERENCE_HEIGHT, 1) * userScale;
}

/** The factor at which the window is drawn. It is 0 until the size is known: never divide by that. */
export function useOverlayScale(): number {
  return calcOverlayScale(useTftOverlayWindowDimensions().overlaySize, useTftOverlayScale());
}
