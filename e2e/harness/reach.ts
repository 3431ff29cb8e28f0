import type { Rect } from '@corvantile/framework/geometry';
import type { PageDriver } from './page-driver';

const CONTROLS = 'button, input, [role=tab], [role=radio]';

/** Points that lie this far apart, in shares of an area. */
const GRID = [0.002, 0.2, 0.4, 0.6, 0.8, 0.998];

/**
 * The controls of an overlay's page that a player cannot press, by their names: off the screen, or under something
 * else. What scrolls counts as one control, of which some part must be in sight.
 */
export function unreachableControls(page: PageDriver, within = 'body'): Promise<string[]> {
  return page.evaluate(`(() => {
    const scrollerOf = (found) => {
      for (let box = found.parentElement; box; box = box.parentElement)
        if (/auto|scroll/.test(getComputedStyle(box).overflowY) && box.scrollHeight > box.clientHeight + 1) return box;
    };
    const isPressable = (box, target) => {
      const { x, y, width, height } = box.getBoundingClientRect();
      const isInside = x > -1 && y > -1 && x + width < innerWidth + 1 && y + height < innerHeight + 1;
      return isInside && height > 0 && target.contains(document.elementFromPoint(x + width / 2, y + height / 2));
    };
    const shown = [...document.querySelectorAll(${JSON.stringify(CONTROLS)})]
      .filter((found) => found.checkVisibility({ visibilityProperty: true }) && !found.disabled && found.closest(${JSON.stringify(within)}));
    return shown
      .filter((found) => {
        const scroller = scrollerOf(found);
        return scroller ? !isPressable(scroller, scroller) : !isPressable(found, found.closest('label') ?? found);
      })
      .map((found) => [found.closest('[data-widget]')?.dataset.widget, found.ariaLabel || found.textContent || found.type].join(': '));
  })()`);
}

/** The widgets that would take a click within these areas, which are in the page's pixels. */
export function widgetsOver(page: PageDriver, areas: readonly Rect[]): Promise<string[]> {
  const points = areas.flatMap(({ x, y, width, height }) =>
    GRID.flatMap((across) => GRID.map((down) => [x + width * across, y + height * down])),
  );
  return page.evaluate(`[...new Set(${JSON.stringify(points)}.flatMap(([x, y]) => {
    const hit = document.elementFromPoint(x, y);
    return hit?.closest('[data-widget], [class*=panel]') ? [hit.closest('[data-widget]')?.dataset.widget ?? 'a panel'] : [];
  }))]`);
}
