import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import type { InputOutcome } from '@corvantile/corv-shared/desktop/types/game-script';
import type { Point, Rect } from '@corvantile/framework/geometry';
import type { GamePlace } from './overlay';
import { faultsOf } from './overlay-health';
import type { PageDriver } from './page-driver';
import type { Story, StoryOptions } from './story';
import { until } from './until';

/** A story for an overlay needs these displays: 1920 × 1080, the same at 150 %, and a wide one. */
export const OVERLAY_STORY: StoryOptions = {
  processEnv: {
    CORVANTILE_SCREENS: '{0,0 1920x1080}{1920,0 1920x1080 devicePixelRatio=1.5}{0,1080 2560x1080}',
  },
};

export const place = (bounds: Rect, scale = 1): GamePlace => ({
  bounds,
  // A page counts whole pixels.
  logical: { width: Math.round(bounds.width / scale), height: Math.round(bounds.height / scale) },
  scale,
});

export const VIEWS = {
  '1080p': place({ x: 0, y: 0, width: 1920, height: 1080 }),
  '720p': place({ x: 0, y: 0, width: 1280, height: 720 }),
  '150%': place({ x: 1920, y: 0, width: 1920, height: 1080 }, 1.5),
  wide: place({ x: 0, y: 1080, width: 2560, height: 1080 }),
};
export type View = keyof typeof VIEWS;

/** A player's eyes and mouse on one overlay window. */
export class OverlayPlayer {
  constructor(
    readonly story: Story,
    readonly windowKey: string,
    readonly page: PageDriver,
  ) {}

  /** The place of the first visible match, in the page's pixels. With `text`, of the last that holds it. */
  boxOf(selector: string, text?: string): Promise<Rect | null> {
    return this.page.evaluate(`(([selector, text]) => {
      const shown = [...document.querySelectorAll(selector)].filter((found) => found.checkVisibility({ visibilityProperty: true }));
      const box = (text ? shown.findLast((found) => found.textContent.includes(text)) : shown[0])?.getBoundingClientRect();
      return box ? { x: box.x, y: box.y, width: box.width, height: box.height } : null;
    })(${JSON.stringify([selector, text])})`);
  }

  untilShown(selector: string, text?: string): Promise<Rect> {
    return until(`${selector} ${text ?? ''}`, () => this.boxOf(selector, text));
  }

  async untilGone(selector: string, text?: string): Promise<void> {
    await until(`the end of ${selector} ${text ?? ''}`, async () => !(await this.boxOf(selector, text)));
  }

  /** What each match shows, with single blanks between its pieces. */
  textsOf(selector: string): Promise<string[]> {
    return this.page.evaluate(
      `[...document.querySelectorAll(${JSON.stringify(selector)})].map((found) => found.innerText.replace(/\\s+/g, ' ').trim())`,
    );
  }

  /**
   * Moves the mouse to an element's middle; again, if the layout shifted meanwhile. Gives that point in the
   * game's pixels.
   */
  hover(selector: string, text?: string): Promise<Point> {
    const middle = async () => {
      const box = await this.boxOf(selector, text);
      return box && this.toGame({ x: box.x + box.width / 2, y: box.y + box.height / 2 });
    };
    return until(`the mouse on ${selector} ${text ?? ''}`, async () => {
      const point = await middle();
      if (!point) return null;
      await this.moveMouse(point);
      return isDeepEqual(await middle(), point) && point;
    });
  }

  /** Tells whether the game or the overlay got the click. */
  async click(selector: string, text?: string): Promise<InputOutcome> {
    return this.story.standIns.games.click(await this.hover(selector, text));
  }

  /** In the game's pixels. */
  async drag(from: Point, by: Point): Promise<void> {
    const { games } = this.story.standIns;
    const at = (share: number) => ({ x: from.x + by.x * share, y: from.y + by.y * share });
    await this.moveMouse(from);
    await games.mouse({ type: 'down', ...from });
    await games.mouse({ type: 'move', ...at(0.5) });
    // A scrollbar's thumb follows one move a frame, and drops a second one.
    await games.catchUp();
    await games.mouse({ type: 'move', ...at(1) });
    await games.mouse({ type: 'up', ...at(1) });
  }

  /** Waits until the page has answered, and the app has heard who gets the mouse there. */
  async moveMouse(point: Point): Promise<void> {
    const { games } = this.story.standIns;
    await games.mouse({ type: 'move', ...point });
    await games.catchUp();
    await this.page.evaluate('__DESKTOP__BRIDGE__.getOverlayWindowClientResolution()');
  }

  /** A point of the page, in the game's pixels. */
  async toGame({ x, y }: Point): Promise<Point> {
    const { windows } = await this.story.standIns.games.inspect();
    const { bounds } = windows.find(({ name }) => name === this.windowKey)!;
    const scale = await this.page.evaluate<number>('devicePixelRatio');
    return { x: Math.round(bounds.x + x * scale), y: Math.round(bounds.y + y * scale) };
  }
}

/** Saves game and overlays as `dist/screenshots/<name>.png`. Then fails on a broken picture or a page error. */
export async function shootScene(story: Story, name: string, windows: OverlayPlayer[]): Promise<void> {
  const faults = await Promise.all(windows.map(({ page, windowKey }) => faultsOf(story, page, windowKey)));
  // Not a screenshot of the page: now and then that leaves the overlay with a white frame.
  await story.screenshotGame(name);
  const found = new Set(faults.flat());
  if (found.size > 0) throw new Error(`The scene ${name} has faults:\n${[...found].join('\n')}`);
}
