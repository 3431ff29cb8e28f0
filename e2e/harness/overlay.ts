import assert from 'node:assert/strict';
import type { Point, Rect, Size } from '@corvantile/framework/geometry';
import type { PageDriver } from './page-driver';
import { until } from './until';

/** A game window on the two displays of the stories. */
export interface GamePlace {
  /** In physical pixels, as the game is told. */
  bounds: Rect;
  /** Its size as a page over it sees it. */
  logical: Size;
  scale: number;
}

const unscaled = (bounds: Rect): GamePlace => ({
  bounds,
  logical: { width: bounds.width, height: bounds.height },
  scale: 1,
});

export const GAME_PLACES = {
  first: unscaled({ x: 100, y: 60, width: 1280, height: 720 }),
  moved: unscaled({ x: 240, y: 130, width: 1280, height: 720 }),
  resized: unscaled({ x: 240, y: 130, width: 1024, height: 640 }),
  scaled: {
    bounds: { x: 1750, y: 90, width: 1500, height: 900 },
    logical: { width: 1000, height: 600 },
    scale: 1.5,
  },
} satisfies Record<string, GamePlace>;

/** Waits until the overlay is shown exactly over the game, and its page has the game's size and scale. */
export async function expectOverGame(
  overlay: PageDriver,
  { bounds, logical, scale }: GamePlace,
): Promise<void> {
  const look = async () => ({
    ...(await overlay.state()),
    scale: await overlay.evaluate('devicePixelRatio'),
    logical: await overlay.evaluate('({ width: innerWidth, height: innerHeight })'),
  });
  // Benchmarks come here too, and `expect.poll` works only inside a test.
  await until('the overlay over the game', async () => {
    assert.partialDeepStrictEqual(await look(), { isVisible: true, bounds, scale, logical });
    return true;
  });
}

/** The middle of an element of a full-size overlay, in the physical pixels that the scripted mouse takes. */
export function middleOf(overlay: PageDriver, selector: string): Promise<Point> {
  return overlay.evaluate(`(() => {
    const { x, y, width, height } = document.querySelector(${JSON.stringify(selector)}).getBoundingClientRect();
    return { x: Math.round((x + width / 2) * devicePixelRatio), y: Math.round((y + height / 2) * devicePixelRatio) };
  })()`);
}
