import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import type { InputOutcome } from '@corvantile/corv-shared/desktop/types/game-script';
import type { Point, Rect } from '@corvantile/framework/geometry';
import type { SettingKey } from '@corvantile/framework/keys';
import { LolWindowKey } from '@corvantile/game-lol/manifest';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { LolSettingsKey, TrackerLayoutSetting } from '@corvantile/game-lol/types/desktop/settings.types';
import type { ModeName } from '@corvantile/stand-ins/lol/match/modes';
import type { Scene } from '@corvantile/stand-ins/lol/match/script';
import { importUsualBuild, untilClientFollowed } from './lol';
import { expectOverGame, type GamePlace } from './overlay';
import { OverlayPlayer, shootScene, type View, VIEWS } from './overlay-player';
import type { PageDriver } from './page-driver';
import type { Story } from './story';
import { until } from './until';

export const KEY = { TAB: 9, Q: 81, W: 87, E: 69, S: 83, G: 71, RIGHT_BRACKET: 221 };

/** How long the prismatic reminder stays. */
export const REMINDER_MS = 10_000;

interface OverlayScene {
  mode: ModeName;
  moment: Scene;
  /** Pressed while Tab is held. */
  key?: number;
  /** Flipped minimap, streamer mode and a horizontal tracker. */
  isCustomised?: boolean;
}

const lane = { mode: 'ranked', moment: 'lane' } as const;

const SCENES = {
  loading: { mode: 'ranked', moment: 'loading' },
  lane,
  players: { ...lane, key: KEY.Q },
  overview: { ...lane, key: KEY.W },
  matchup: { ...lane, key: KEY.E },
  settings: { ...lane, key: KEY.S, isCustomised: true },
  arena: { mode: 'arena', moment: 'augment-offer' },
  prismatic: { mode: 'arena', moment: 'augment-picked' },
  mayhem: { mode: 'mayhem', moment: 'augment-offer' },
} satisfies Record<string, OverlayScene>;

const OVERLAY = LolWindowKey.OVERLAY_MAIN_ELECTRON;

/** `heardTime` is the newest that the page has heard, and `shownTime` settles when it has drawn what came with it. */
const FOLLOW_TIME = `{
  const nextBeat = () => new Promise((resolve) => {
    document.addEventListener('beat', () => resolve(), { once: true });
    // Longer than a beat is ever put off: nothing new had come.
    setTimeout(resolve, 1300);
  });
  globalThis.shownTime ??= nextBeat();
  globalThis.stopHearingTime ??= __DESKTOP__BRIDGE__.eventBus.addRemoteEventListener(
    'LIVE_GAME_TIME_CHANGED', ({ gameTime }) => {
      globalThis.heardTime = gameTime;
      globalThis.shownTime = nextBeat();
    });
  null;
}`;

/** The selector of a widget's frame, or of something inside it. */
export const inWidget = (widget: WidgetName, selector = '> div') => `[data-widget="${widget}"] ${selector}`;

/** As it is drawn, in one line. */
export function textOfWidget(page: PageDriver, widget: WidgetName): Promise<string> {
  return page.evaluate(
    `document.querySelector(${JSON.stringify(inWidget(widget))})?.innerText.replace(/\\s+/g, ' ').trim() ?? ''`,
  );
}

/**
 * The LoL overlay in the running app, and the player in front of it.
 *
 * ```ts
 * const lol = await LolOverlay.start(await beginStory(OVERLAY_STORY));
 * await lol.open('players');
 * await lol.untilShown(WidgetName.PLAYER_OVERVIEW);
 * await lol.shootAllViews('players');
 * ```
 */
export class LolOverlay {
  #page: PageDriver | undefined;
  #place: GamePlace = VIEWS['1080p'];
  #isCustomised = false;

  constructor(readonly story: Story) {}

  static async start(story: Story): Promise<LolOverlay> {
    // The game's largest, which leaves the overlay the least room.
    story.standIns.lol.folder.setHud({ GlobalScale: '1.0000' });
    await story.start();
    return new LolOverlay(story);
  }

  /** The overlay's page; each match has a new one. */
  get page(): PageDriver {
    if (!this.#page) throw new Error('no scene is open');
    return this.#page;
  }

  get player(): OverlayPlayer {
    return new OverlayPlayer(this.story, OVERLAY, this.page);
  }

  get games() {
    return this.story.standIns.games;
  }

  /** Goes on in the running match if the scene still lies ahead in it, and else plays a new one. */
  async open(name: keyof typeof SCENES, view: View = '1080p'): Promise<void> {
    const { mode, moment, key, isCustomised = false }: OverlayScene = SCENES[name];
    const { match } = this.story.standIns.lol;
    if (this.#page) await this.releaseTab();
    const isAhead =
      this.#page && match.modeName === mode && match.current.time <= match.current.scenes[moment];
    if (isCustomised !== this.#isCustomised) await this.#customise(isCustomised);
    if (!isAhead || !this.#page) await this.beginMatch(mode);
    await this.showOn(view);
    await this.advanceTo(moment);
    if (key) await this.holdTab(key);
  }

  /** A new match at its loading screen, with a build imported where the mode has lanes. */
  async beginMatch(mode: ModeName = 'ranked'): Promise<void> {
    const { match } = this.story.standIns.lol;
    await this.#endMatch();
    await match.begin(mode);
    await untilClientFollowed(this.story);
    await match.advanceTo('locked-in');
    if (mode === 'ranked') await importUsualBuild(this.story);
    await match.advanceTo('loading');
    this.#page = await this.story.window(OVERLAY);
    this.#place = VIEWS['1080p'];
    await until('the widgets', () => this.page.text(inWidget(WidgetName.MAIN_MENU)));
  }

  /** Moves the game's clock, and waits until the page shows that time. */
  async advanceTo(moment: Scene | number): Promise<void> {
    const { match } = this.story.standIns.lol;
    const { scenes } = match.current;
    const time = typeof moment === 'number' ? moment : scenes[moment];
    if (time <= match.current.time) return;
    // An offer counts only when the app has seen the game run, and a pick only after its offer.
    const stops = [scenes.live, ...(match.modeName === 'ranked' ? [] : [scenes['augment-offer']])];
    await this.page.evaluate(FOLLOW_TIME);
    for (const stop of [...stops.filter((at) => at > match.current.time && at < time), time]) {
      await match.advanceTo(stop);
      if (stop > 1)
        await until(`second ${stop}`, () => this.page.evaluate(`globalThis.heardTime >= ${stop}`));
    }
    await this.page.evaluate('shownTime');
  }

  async showOn(view: View): Promise<void> {
    await this.showAt(VIEWS[view]);
  }

  async showAt(place: GamePlace): Promise<void> {
    if (place !== this.#place) await this.games.setGameWindow(OwGameId.LCU, place);
    this.#place = place;
    await expectOverGame(this.page, place);
  }

  /** Holds Tab until `releaseTab`, and taps the keys. */
  async holdTab(...keys: number[]): Promise<void> {
    await this.games.keyDown(KEY.TAB);
    await this.untilShown(WidgetName.MAIN_MENU);
    for (const key of keys) await this.games.pressKeys(key);
  }

  async releaseTab(): Promise<void> {
    await this.games.keyUp(KEY.TAB);
    await this.untilHidden(WidgetName.MAIN_MENU);
  }

  /** The page's timers of this length wait from now on, however slow the machine is. The result lets them fire. */
  async holdTimers(ms: number): Promise<() => Promise<unknown>> {
    await this.page.evaluate(`{
      const [start, stop, held] = [setTimeout, clearTimeout, (globalThis.heldTimers = new Map())];
      globalThis.clearTimeout = (id) => (held.delete(id), stop(id));
      globalThis.setTimeout = (run, delay, ...rest) => {
        if (delay !== ${ms}) return start(run, delay, ...rest);
        const id = start(() => {});
        held.set(id, run);
        return id;
      };
      null;
    }`);
    return () => this.page.evaluate('heldTimers.forEach((run) => run())');
  }

  setSetting<Value>(key: SettingKey<Value>, value: NoInfer<Value>): Promise<void> {
    return this.story.callService('app-settings-service', 'set', key, value);
  }

  boxOf(selector: string, text?: string): Promise<Rect | null> {
    return this.player.boxOf(selector, text);
  }

  /** Waits for the widget, and gives the place of its frame. */
  untilShown(widget: WidgetName): Promise<Rect> {
    return until(`the widget ${widget}`, () => this.boxOf(inWidget(widget)));
  }

  async untilHidden(widget: WidgetName): Promise<void> {
    await until(`the widget ${widget} to go`, async () => !(await this.boxOf(inWidget(widget))));
  }

  /** What a widget shows, with single blanks between its pieces; empty while it is hidden. */
  textOf(widget: WidgetName): Promise<string> {
    return textOfWidget(this.page, widget);
  }

  hover(selector: string, text?: string): Promise<Point> {
    return this.player.hover(selector, text);
  }

  moveMouse(point: Point): Promise<void> {
    return this.player.moveMouse(point);
  }

  /** Whether the overlay's window takes clicks at all. */
  async hasMouse(): Promise<boolean> {
    return (await this.games.inspect()).windows[0]?.passthrough === 'noPassThrough';
  }

  click(selector: string, text?: string): Promise<InputOutcome> {
    return this.player.click(selector, text);
  }

  /** Saves game and overlay as `dist/screenshots/lol-<name>.png`. Then fails on a broken picture or a page error. */
  shoot(name: string): Promise<void> {
    return shootScene(this.story, `lol-${name}`, [this.player]);
  }

  /** One picture for each view, ending at 1080p. `arrange` runs before each, for example to hover. */
  async shootAllViews(name: string, arrange?: (view: View) => Promise<unknown>): Promise<void> {
    for (const view of ['720p', '150%', '1080p'] as const) {
      await this.showOn(view);
      await arrange?.(view);
      await this.shoot(`${name}-${view.replace('%', '')}`);
    }
  }

  async #endMatch(): Promise<void> {
    if (!this.#page) return;
    await this.story.standIns.lol.match.advanceTo('back-in-lobby');
    await until('the end of the overlay', async () => !(await this.page.state()));
    this.#page = undefined;
  }

  async #customise(isOn: boolean): Promise<void> {
    const { folder } = this.story.standIns.lol;
    this.#isCustomised = isOn;
    await this.#endMatch();
    folder.setHud({ FlipMiniMap: isOn ? '1' : '0' });
    await this.setSetting(LolSettingsKey.LOL_STREAMER_HIDE_MY_NAME, isOn);
    await this.setSetting(LolSettingsKey.LOL_STREAMER_HIDE_PLAYER_NAMES, isOn);
    const layout = isOn ? TrackerLayoutSetting.HORIZONTAL : TrackerLayoutSetting.VERTICAL;
    await this.setSetting(LolSettingsKey.LOL_OVERLAY_PERFORMANCE_TRACKER_LAYOUT, layout);
  }
}
