import { spawn } from 'node:child_process';
import { existsSync } from 'node:fs';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { dispose } from '@corvantile/framework/disposable';
import type { Rect, Size } from '@corvantile/framework/geometry';
import { sleep, TimeoutError } from '@corvantile/framework/time/waits';
import type { Protocol } from 'devtools-protocol';
import type { Session } from '../devtools/session';
import { realTime } from '../real-time';
import type { BrowserEnd, BrowserProcess } from './browser-process';
import { Downloads } from './downloads';
import { BROWSER_VARIABLE, findBrowser, findBrowsers } from './find-browser';
import { BLANK_PAGE, launchEnvironment, type LaunchSettings, profileArguments } from './launch-arguments';
import { withPatience } from './patience';
import { PopupBlocker } from './popup-blocker';
import { ProfileInUseError, startBrowser } from './start-browser';
import { OwnUserAgent } from './user-agent';

/** How many probes a start and its first window may take. After the log-in, a hard disk has much else to do. */
const START_PATIENCE = 60;
/** How many probes the start of the overlays' browser may take: a minute, since a match waits. */
const OFFSCREEN_START_PATIENCE = 12;
/** How many probes a later window may take: half a minute. */
const OPEN_PATIENCE = 6;
/** How many probes a browser with a window may miss. It is killed before its pages would be taken for hung. */
const FREEZE_PATIENCE = 3;
/** How long to wait before the browser is asked once more for a window that it has refused. */
const REFUSAL_PAUSE_MS = 500;
/** How long a window that a page has opened may stay when it requests nothing. */
const EMPTY_POPUP_MS = 500;

export interface BrowserSettings extends LaunchSettings {
  env: NodeJS.ProcessEnv;
  userAgentSuffix: string;
  /** Where the system keeps the user's downloads, if it tells. */
  downloadsFolder?(): string | null;
  /** Those that could not be started in this run of the app, and so are tried last. */
  broken?: Set<string>;
  /** Those that may not be debugged on this PC, and so are never tried again. */
  forbidden?: Set<string>;
}

/** Looked for at each launch, since an update may move the browser. */
export interface FoundBrowser extends BrowserSettings {
  executable: string;
  patience: number;
  /** No other is left to try. */
  isLast: boolean;
  signal?: AbortSignal;
}

/** A page that waits to be set up; `Runtime.runIfWaitingForDebugger` lets it go. */
export interface Target {
  readonly id: string;
  readonly session: Session;
}

/** A running browser, which has no windows but those that it was asked for. */
export class Browser {
  readonly root: Session;
  readonly ended: Promise<BrowserEnd>;
  readonly product: string;
  readonly isHeadless: boolean;
  readonly downloads: Downloads;
  readonly popupBlocker: PopupBlocker;
  /** It may not be debugged on this PC, and was closed for that. */
  isForbidden = false;
  readonly #process: BrowserProcess;
  readonly #settings: FoundBrowser;
  readonly #openings = new SerialQueue();
  /** Without a screen, the page that the browser started with; it opens all others. */
  readonly #opener = Promise.withResolvers<Target>();
  #openerId: string | undefined;
  #openPatience: number;
  #awaited: { isIt(info: Protocol.Target.TargetInfo): boolean; take(target: Target): void } | undefined;

  /** Starts the best of the installed browsers, or the next one if it doesn't start. */
  static async launch(
    wanted: BrowserSettings,
    signal?: AbortSignal,
    onBroken?: (error: unknown) => void,
  ): Promise<Browser> {
    const patience = wanted.isOffscreen ? OFFSCREEN_START_PATIENCE : START_PATIENCE;
    const { broken = new Set(), forbidden = new Set() } = wanted;
    const isBroken = (executable: string) => Number(broken.has(executable));
    const failures: unknown[] = [];
    const env = launchEnvironment(wanted.env);
    const browsers = findBrowsers(env)
      .filter((executable) => !forbidden.has(executable))
      .toSorted((a, b) => isBroken(a) - isBroken(b));
    for (const executable of browsers) {
      const isLast = executable === browsers.at(-1);
      try {
        return await Browser.#launch({ ...wanted, env, executable, patience, isLast, signal });
      } catch (error) {
        // Whichever was started next would find the profile in use as well.
        if (signal?.aborted || error instanceof ProfileInUseError) throw error;
        // The overlays' browser has little time, and may only have been slow.
        if (!wanted.isOffscreen) broken.add(executable);
        onBroken?.(error);
        failures.push(error);
      }
    }
    const none = `no Edge, Chrome or Chromium found: install one, or name it in ${BROWSER_VARIABLE}`;
    throw new Error(failures.join('\n') || none);
  }

  /** The app's very first start, and the first after an update of the browser, cost one more for the User-Agent. */
  static async #launch(settings: FoundBrowser): Promise<Browser> {
    const userAgent = new OwnUserAgent(settings);
    if (userAgent.mustBeAsked) {
      const { process, version } = await startBrowser({ ...settings, isOffscreen: true }, undefined);
      userAgent.learn(version);
      await process.close();
    }
    for (;;) {
      const { process, version } = await startBrowser(settings, userAgent.withSuffix);
      if (userAgent.confirm(version)) return new Browser(process, settings, version);
      await process.close();
    }
  }

  private constructor(
    process: BrowserProcess,
    settings: FoundBrowser,
    version: Protocol.Browser.GetVersionResponse,
  ) {
    this.#process = process;
    this.#settings = settings;
    this.#openPatience = settings.patience;
    this.root = process.root;
    this.ended = process.ended;
    this.product = version.product;
    this.isHeadless = settings.headlessScreens !== undefined;
    this.popupBlocker = new PopupBlocker(this.root);
    this.downloads = new Downloads(this.root, settings);

    this.root.on('Target.attachedToTarget', (event) => this.#sortOut(event));
    this.root.on('Target.targetInfoChanged', ({ targetInfo }) => {
      if (this.#awaited?.isIt(targetInfo) && !targetInfo.attached)
        void this.#closeIfForbidden(targetInfo.targetId);
    });
    this.root.post('Target.setDiscoverTargets', { discover: true, filter: [{ type: 'page' }] });
    this.root.post('Target.setAutoAttach', {
      autoAttach: true,
      waitForDebuggerOnStart: true,
      flatten: true,
      filter: [{ type: 'page' }],
    });
  }

  /** A window without tabs or address bar. With a screen it is still to be placed. */
  openWindow(bounds: Rect): Promise<Target> {
    if (this.#settings.isOffscreen) return this.openTabbedWindow(bounds);
    return this.#awaitTarget((givenUp) =>
      this.isHeadless
        ? this.#openPopup(bounds)
        : this.#openAppWindow(givenUp).catch(async () => {
            await sleep(realTime, REFUSAL_PAUSE_MS, givenUp);
            await this.#openAppWindow(givenUp);
          }),
    );
  }

  /** An ordinary window of the browser, wherever that puts it. */
  openTabbedWindow({ width, height }: Size): Promise<Target> {
    return this.#awaitTarget(() =>
      this.root.send('Target.createTarget', { url: 'about:blank', newWindow: true, width, height }),
    );
  }

  /** A page without a window. */
  async openHiddenPage(): Promise<Session> {
    const create = () =>
      this.root.send('Target.createTarget', { url: 'about:blank', hidden: true, background: true });
    const { targetId } = await create().catch(async () => {
      // The browser makes one only while it has some other page.
      const other = await this.#awaitTarget(() => this.#openMinimized());
      other.session.post('Runtime.runIfWaitingForDebugger');
      return create().finally(() => this.root.post('Target.closeTarget', { targetId: other.id }));
    });
    return this.attach(targetId);
  }

  async attach(targetId: string): Promise<Session> {
    const { sessionId } = await this.root.send('Target.attachToTarget', { targetId, flatten: true });
    return this.root.child(sessionId);
  }

  close(): Promise<void> {
    return this.#process.close();
  }

  /** One at a time, since nothing tells two new windows apart. */
  #awaitTarget(open: (given: AbortSignal) => Promise<unknown>): Promise<Target> {
    return this.#openings.add(async () => {
      // Its executable would start a browser of its own, which nobody drives.
      if (this.root.isClosed) throw new Error('the browser has gone');
      const { promise, resolve, reject } = Promise.withResolvers<Target>();
      const isIt = ({ openerId }: Protocol.Target.TargetInfo) => !openerId || openerId === this.#openerId;
      this.#awaited = { isIt, take: resolve };
      const givenUp = new AbortController();
      open(givenUp.signal).catch(reject);
      const lost = this.root.onClose(() =>
        reject(new Error(`the browser ${this.isForbidden ? 'may not be debugged' : 'has gone'}`)),
      );
      try {
        const target = await withPatience(this.#openPatience, promise, 'the browser opened no window');
        this.#openPatience = OPEN_PATIENCE;
        this.#process.patience = FREEZE_PATIENCE;
        return target;
      } catch (error) {
        givenUp.abort();
        if (error instanceof TimeoutError) await this.#closeIfSpent();
        throw error;
      } finally {
        this.#awaited = undefined;
        dispose(lost);
      }
    });
  }

  /**
   * Where work or school forbids developer tools, the browser runs, but lets nobody attach to its pages. Another may be
   * free.
   */
  async #closeIfForbidden(newTargetId: string): Promise<void> {
    const refusal = await this.attach(newTargetId).then(() => '', String);
    if (!refusal.endsWith('Not allowed')) return;
    this.isForbidden = true;
    this.#settings.forbidden?.add(this.#settings.executable);
    await this.close();
  }

  /**
   * A browser that was told to restart itself never does while it is debugged, and opens no window once its last one
   * has closed. It is closed, so that the next one can.
   */
  async #closeIfSpent(): Promise<void> {
    const { targetInfos } = await this.root.send('Target.getTargets', { filter: [{ type: 'page' }] });
    if (targetInfos.every(({ targetId }) => targetId === this.#openerId)) await this.close();
  }

  async #openPopup({ x, y, width, height }: Rect): Promise<void> {
    const features = `popup,noopener,left=${x},top=${y},width=${width},height=${height}`;
    const { session } = await this.#opener.promise;
    await session.send('Runtime.evaluate', {
      expression: `open('about:blank', '_blank', '${features}')`,
      userGesture: true,
    });
  }

  /** A second start of the executable hands its request to the running browser and ends. */
  #openAppWindow(givenUp: AbortSignal): Promise<void> {
    const { executable, env, profileFolder } = this.#settings;
    const present = existsSync(executable) ? executable : (findBrowser(env) ?? executable);
    // With a pipe it ends when the app is killed. Else it could outlive the running browser and keep the profile.
    const args = [...profileArguments(profileFolder), '--remote-debugging-pipe', `--app=${BLANK_PAGE}`];
    return new Promise((resolve, reject) => {
      givenUp.throwIfAborted();
      // Once given up, it would take the place of a browser that froze, and keep the next one from the profile.
      const start = spawn(present, args, {
        env,
        stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'],
        signal: givenUp,
        killSignal: 'SIGKILL',
      });
      start.on('error', reject);
      start.once('exit', (code) => (code ? reject(new Error(`the browser refused: ${code}`)) : resolve()));
      for (const pipe of start.stdio) pipe?.on('error', () => {});
    });
  }

  #openMinimized(): Promise<unknown> {
    return this.root.send('Target.createTarget', {
      url: 'about:blank',
      newWindow: true,
      background: true,
      windowState: 'minimized',
    });
  }

  #sortOut({ sessionId, targetInfo, waitingForDebugger }: Protocol.Target.AttachedToTargetEvent): void {
    const target = { id: targetInfo.targetId, session: this.root.child(sessionId) };
    if (targetInfo.type !== 'page' || targetInfo.url.startsWith('devtools:')) {
      // Neither a window of the app nor one that a page opened.
    } else if (this.isHeadless && !this.#settings.isOffscreen && !this.#openerId) {
      this.#openerId = target.id;
      this.#opener.resolve(target);
      target.session.on('Inspector.targetCrashed', () => target.session.post('Page.reload'));
    } else if (!waitingForDebugger) {
      // A further session of a known page.
      return;
    } else if (this.#awaited?.isIt(targetInfo)) {
      this.#awaited.take(target);
      this.#awaited = undefined;
      return;
    } else {
      // A page opened this window on its own. It is closed, and reaches no network until then.
      const none = { latency: 0, downloadThroughput: 0, uploadThroughput: 0 };
      target.session.post('Network.enable', { maxPostDataSize: 1 });
      target.session.post('Network.emulateNetworkConditions', { offline: true, ...none });
      // Closing the window lifts the ban, so its request must have failed by then.
      const close = () => this.root.post('Target.closeTarget', { targetId: target.id });
      target.session.on('Network.loadingFailed', close);
      realTime.after(EMPTY_POPUP_MS, close);
    }
    target.session.post('Runtime.runIfWaitingForDebugger');
  }
}
