import type { Size } from '@corvantile/framework/geometry';

export interface OwAdOptions {
  sizeChoosePrinciple: 'width-only' | 'height-and-width';
  /** The preferred one first. */
  size: readonly Size[];
}

/** The first size that has room in the element, which is measured as if its window were not drawn scaled. */
export function chooseAdSize(element: HTMLElement, options: OwAdOptions, scale?: number): [Size] | null {
  const { width, height, transform } = element.style;
  // Rounded up, so that an element that just fits never measures a fraction less.
  const correction = scale ? ` scale(${Math.ceil(100 / scale) / 100})` : '';
  Object.assign(element.style, { width: '', height: '', transform: `${transform}${correction}`.trim() });
  const room = element.getBoundingClientRect();
  Object.assign(element.style, { width, height, transform });

  const heedsHeight = options.sizeChoosePrinciple === 'height-and-width';
  const chosen = options.size.find(
    (size) => room.width >= size.width && (!heedsHeight || room.height >= size.height),
  );
  return chosen ? [chosen] : null;
}
