/**
 * The browser's own hit test leaves out what has `pointer-events: none`. Of the rest, a box that only holds others
 * does not count: most pages have one over the whole window.
 */
function takesPointer(x: number, y: number): boolean {
  const SHOWN_OR_USED = 'img, svg, canvas, video, iframe, a[href], button, input, label, [role="button"]';
  const isPainted = (style: CSSStyleDeclaration) =>
    style.backgroundColor !== 'rgba(0, 0, 0, 0)' || style.backgroundImage !== 'none';
  const isOnBorder = (element: Element, style: CSSStyleDeclaration) => {
    const { left, top, right, bottom } = element.getBoundingClientRect();
    const isWithin = (distance: number, width: string) => distance >= 0 && distance < parseFloat(width);
    return (
      isWithin(x - left, style.borderLeftWidth) ||
      isWithin(y - top, style.borderTopWidth) ||
      isWithin(right - x, style.borderRightWidth) ||
      isWithin(bottom - y, style.borderBottomWidth)
    );
  };
  const hasText = ({ childNodes }: Element) =>
    [...childNodes].some((node) => node instanceof Text && node.data.trim() !== '');

  return document.elementsFromPoint(x, y).some((element) => {
    const style = getComputedStyle(element);
    if (style.pointerEvents === 'none') return false;
    const asksForPointer = style.cursor !== 'auto' && style.cursor !== 'default';
    return (
      asksForPointer ||
      isPainted(style) ||
      isOnBorder(element, style) ||
      hasText(element) ||
      element.matches(SHOWN_OR_USED)
    );
  });
}

/** An expression that tells whether the page has something at a point, in its own pixels, that takes the pointer. */
export function pointerHitSource(x: number, y: number): string {
  // Under tsx, esbuild's `keepNames` wraps every named function in a helper of this name.
  return `{ const __name = (fn) => fn; (${takesPointer})(${x}, ${y}) }`;
}
