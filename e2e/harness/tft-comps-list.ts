import type { OverlayPlayer } from './overlay-player';
import { inWidget } from './tft-overlay';
import { until } from './until';

/** The selector of something in the team comps widget. */
export const inComps = (selector: string) => inWidget('TEAM_COMPS', selector);

export const COMP_CARD = inComps('[data-comp]');

/** A player's hands on the list that drops down under the team comps bar. */
export class TftCompsList {
  constructor(readonly player: OverlayPlayer) {}

  async open(): Promise<void> {
    await this.clickLabelled('Team Comps');
    await this.untilLanded();
  }

  async close(): Promise<void> {
    await this.clickLabelled('Team Comps');
    await this.player.untilGone(inComps('[role=tablist]'));
  }

  /** The panel slides in, and a click meanwhile would miss. */
  async untilLanded(): Promise<void> {
    await until('the end of the slide', () =>
      this.player.page.evaluate(
        `document.querySelector(${JSON.stringify(inComps('section'))})?.getAnimations().length === 0`,
      ),
    );
  }

  /** A button or a tab, by its words. */
  async press(text: string): Promise<void> {
    await this.player.click(inComps('button'), text);
  }

  /** An icon, by its name. */
  async clickLabelled(label: string): Promise<void> {
    await this.player.click(inComps(`[aria-label="${label}"]`));
  }

  /** The cards that are drawn, from the top. */
  slugs(selector = COMP_CARD): Promise<string[]> {
    return this.player.page.evaluate(
      `[...document.querySelectorAll(${JSON.stringify(selector)})].map((card) => card.dataset.comp)`,
    );
  }

  activeSlugs(): Promise<string[]> {
    return this.slugs(`${COMP_CARD}:has([aria-checked=true])`);
  }
}
