import type { Rect } from '@corvantile/framework/geometry';
import { Browser, type Target } from '@corvantile/platform/runtime/browser-host/browser/browser';
import { headlessScreensOf } from '@corvantile/platform/runtime/browser-host/browser/launch-arguments';
import type { Session } from '@corvantile/platform/runtime/browser-host/devtools/session';
import type { StandIns } from '@corvantile/stand-ins/deployment';
import { until } from './until';

/** Shows the stand-in game's window. It has a browser of its own, since a game is no part of the app and outlives it. */
export class GameViewer implements AsyncDisposable {
  private constructor(
    private readonly standIns: StandIns,
    private readonly browser: Browser,
    private readonly target: Target,
  ) {}

  /** On the screen that `env` leads to, or without one. */
  static async open(standIns: StandIns, profileFolder: string, env: NodeJS.ProcessEnv): Promise<GameViewer> {
    const headlessScreens = headlessScreensOf(process.platform, env);
    const browser = await Browser.launch({
      env,
      profileFolder,
      headlessScreens,
      isOffscreen: headlessScreens !== undefined,
      hardwareAcceleration: headlessScreens === undefined,
      switches: {},
      userAgentSuffix: '',
    });
    const target = await browser.openWindow({ x: 0, y: 0, width: 100, height: 100 });
    await target.session.send('Runtime.runIfWaitingForDebugger');
    // As patient with a silent app as that is with a silent page.
    const patience = env['CORVANTILE_OVERLAY_HUNG_AFTER_MS'] ?? '';
    await target.session.send('Page.navigate', { url: `${standIns.gameWindow.url}/?patience=${patience}` });
    return new GameViewer(standIns, browser, target);
  }

  /** Its page, to send it a person's mouse and keys. */
  get page(): Session {
    return this.target.session;
  }

  /** On a screen, the window goes there; without one, the page gets that size. */
  async place({ x: left, y: top, width, height }: Rect): Promise<void> {
    if (this.browser.isHeadless) {
      await this.page.send('Emulation.setDeviceMetricsOverride', {
        width,
        height,
        deviceScaleFactor: 1,
        mobile: false,
      });
      return;
    }
    const { root } = this.browser;
    const { windowId } = await root.send('Browser.getWindowForTarget', { targetId: this.target.id });
    await root.send('Browser.setWindowBounds', { windowId, bounds: { left, top, width, height } });
  }

  /** Waits until it shows, at the game's size, all that the overlays' pages have done so far. */
  async catchUp(): Promise<void> {
    const { games, gameWindow } = this.standIns;
    const version = await games.catchUp();
    const game = await games.shownGame();
    if (!game) throw new Error('no game has a window');
    await this.place(game.bounds);
    await until("the game's window", async () => {
      const shown = await this.page.evaluate<Record<string, string>>('({ ...document.body.dataset })');
      return Number(shown.version) >= version && shown.scene === gameWindow.sceneOf(game);
    });
  }

  /** A PNG of what it shows right now. */
  async capture(): Promise<Buffer> {
    const { data } = await this.page.send('Page.captureScreenshot', { optimizeForSpeed: true });
    return Buffer.from(data, 'base64');
  }

  [Symbol.asyncDispose](): Promise<void> {
    return this.browser.close();
  }
}
