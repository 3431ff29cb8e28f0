import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import {
  TftOverlayWidgetNameElectron as WindowKey,
  type TftWidgetName,
} from '@corvantile/game-tft/overlay/widgets';
import type { ModeName } from '@corvantile/stand-ins/tft/match/script';
import type { Moment } from '@corvantile/stand-ins/tft/match/scripted-match';
import { expectOverGame, type GamePlace } from './overlay';
import { OverlayPlayer, shootScene, type View, VIEWS } from './overlay-player';
import type { Story } from './story';
import { finishTftMatch, loadTftMatch, untilSetLoaded } from './tft-match';
import { until } from './until';

/** The selector of a widget's box, or of something inside it. */
export const inWidget = (widget: TftWidgetName, selector = '') => `[data-widget="${widget}"] ${selector}`;

/** After these the app takes a notification and an offer of items away. */
const HINT_LIVES_MS = [15_000, 30_000];

const ROOT_FILLS_WINDOW = `{
  const { width, height } = document.querySelector('[data-widget]').offsetParent.getBoundingClientRect();
  Math.abs(width - innerWidth) < 1 && Math.abs(height - innerHeight) < 1;
}`;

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
  #place: GamePlace = VIEWS['1080p'];

  private constructor(
    readonly story: Story,
    readonly main: OverlayPlayer,
    readonly scouting: OverlayPlayer,
    readonly highlights: OverlayPlayer,
  ) {}

  /** A new match at its loading screen, with the set's data in the page. Its hints wait for the story. */
  static async beginMatch(story: Story, mode: ModeName = 'ranked'): Promise<TftOverlay> {
    const pages = await loadTftMatch(story, mode);
    const tft = new TftOverlay(
      story,
      new OverlayPlayer(story, WindowKey.MAIN_WINDOW, pages.main),
      new OverlayPlayer(story, WindowKey.LIVE_COMPANION_WINDOW, pages.liveCompanion),
      new OverlayPlayer(story, WindowKey.HIGHLIGHTS, pages.highlights),
    );
    await tft.main.untilShown(inWidget('MAIN_MENU'));
    await tft.showOn('1080p');
    await untilSetLoaded(pages);
    for (const ms of HINT_LIVES_MS) await story.holdTimers(ms);
    return tft;
  }

  advanceTo(moment: Moment): Promise<void> {
    return this.story.standIns.tft.match.advanceTo(moment);
  }

  /** Plays to the end, and waits until the windows have closed. */
  async endMatch(): Promise<void> {
    await this.showOn('1080p');
    await finishTftMatch(this.story);
  }

  /** Calls the overlay's bridge as its page would, to set a scene: `call('settingsService.setDefaultScale', 1.2)`. */
  call<Result = unknown>(operation: `${string}.${string}`, ...args: unknown[]): Promise<Result> {
    return this.main.page.evaluate(`${BRIDGE}.${operation}(...${JSON.stringify(args)})`);
  }

  async clickMenu(label: string): Promise<void> {
    await this.main.click(inWidget('MAIN_MENU', `[aria-label="${label}"]`));
  }

  async showOn(view: View): Promise<void> {
    await this.showAt(VIEWS[view]);
  }

  async showAt(place: GamePlace): Promise<void> {
    if (place !== this.#place) await this.story.standIns.games.setGameWindow(OwGameId.TFT_UNREAL, place);
    this.#place = place;
    await expectOverGame(this.main.page, place);
    await expectOverGame(this.highlights.page, place);
    // The page hears of its new size a moment after its window has it.
    await until('the widgets at their new scale', () => this.main.page.evaluate(ROOT_FILLS_WINDOW));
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
