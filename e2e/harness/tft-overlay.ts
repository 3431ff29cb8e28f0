import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import {
  TftOverlayWidgetNameElectron as WindowKey,
  type TftOverlayWidgets,
} from '@corvantile/game-tft/overlay/widgets';
import type { ModeName } from '@corvantile/stand-ins/tft/match/script';
import type { Moment } from '@corvantile/stand-ins/tft/match/scripted-match';
import { expectOverGame } from './overlay';
import { OverlayPlayer, shootScene, type View, VIEWS } from './overlay-player';
import type { Story } from './story';
import { until } from './until';

/** The selector of a widget's box, or of something inside it. */
export const inWidget = (widget: TftOverlayWidgets, selector = '') => `[data-widget="${widget}"] ${selector}`;

const BRIDGE = `(globalThis.storyBridge ??= __DESKTOP__BRIDGE__.getGameBridge('tft'))`;

/**
 * The TFT overlay's three windows in the running app, and the player in front of them.
 *
 * ```ts
 * const story = await beginStory(OVERLAY_STORY);
 * await story.start();
 * const tft = await TftOverlay.beginMatch(story);
 * await tft.advanceTo('shop');
 * await tft.clickMenu('Recommended Items');
 * await tft.shootAllViews('shop');
 * ```
 */
export class TftOverlay {
  #view: View = '1080p';

  private constructor(
    readonly story: Story,
    readonly main: OverlayPlayer,
    readonly scouting: OverlayPlayer,
    readonly highlights: OverlayPlayer,
  ) {}

  /** A new match at its loading screen, with the set's data in the page. */
  static async beginMatch(story: Story, mode: ModeName = 'ranked'): Promise<TftOverlay> {
    const { match } = story.standIns.tft;
    await match.begin(mode);
    await match.advanceTo('loading');
    const open = async (key: WindowKey) => new OverlayPlayer(story, key, await story.window(key));
    const tft = new TftOverlay(
      story,
      await open(WindowKey.MAIN_WINDOW),
      await open(WindowKey.LIVE_COMPANION_WINDOW),
      await open(WindowKey.HIGHLIGHTS),
    );
    await tft.main.untilShown(inWidget('MAIN_MENU'));
    await until('the compositions', () =>
      tft.main.page.evaluate(
        `${BRIDGE}.dataService.getDynamicData().then((data) => data.metaCompositions?.length)`,
      ),
    );
    return tft;
  }

  advanceTo(moment: Moment): Promise<void> {
    return this.story.standIns.tft.match.advanceTo(moment);
  }

  /** Plays to the end, and waits until the windows have closed. */
  async endMatch(): Promise<void> {
    await this.showOn('1080p');
    await this.advanceTo('back-in-menu');
    for (const { page } of this.#windows)
      await until('the end of the overlay', async () => !(await page.state()));
  }

  /** Calls the overlay's bridge as its page would, to set a scene: `call('settingsService.setDefaultScale', 1.2)`. */
  call<Result = unknown>(operation: `${string}.${string}`, ...args: unknown[]): Promise<Result> {
    return this.main.page.evaluate(`${BRIDGE}.${operation}(...${JSON.stringify(args)})`);
  }

  async clickMenu(label: string): Promise<void> {
    await this.main.click(inWidget('MAIN_MENU', `[aria-label="${label}"]`));
  }

  async showOn(view: View): Promise<void> {
    if (view !== this.#view) await this.story.standIns.games.setGameWindow(OwGameId.TFT_UNREAL, VIEWS[view]);
    this.#view = view;
    await expectOverGame(this.main.page, VIEWS[view]);
    await expectOverGame(this.highlights.page, VIEWS[view]);
  }

  /** Saves `dist/screenshots/tft-<name>.png`. Then fails on a broken picture or a page error. */
  shoot(name: string): Promise<void> {
    return shootScene(this.story, `tft-${name}`, this.#windows);
  }

  /** One picture for each view, ending at 1080p. `arrange` runs before each, for example to hover. */
  async shootAllViews(name: string, arrange?: (view: View) => Promise<unknown>): Promise<void> {
    for (const view of ['720p', 'wide', '150%', '1080p'] as const) {
      await this.showOn(view);
      await arrange?.(view);
      await this.shoot(`${name}-${view.replace('%', '')}`);
    }
  }

  get #windows(): OverlayPlayer[] {
    return [this.main, this.scouting, this.highlights];
  }
}
