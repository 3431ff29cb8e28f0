import { spawn } from 'node:child_process';
import { existsSync } from 'node:fs';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { dispose } from '@corvantile/framework/disposable';
import type { Rect, Size } from '@corvantile/framework/geometry';
import { sleep, TimeoutError, withTimeLimit } from '@corvantile/framework/time/waits';
import type { Protocol } from 'devtools-protocol';
import type { Session } from '../devtools/session';
import { realTime } from '../real-time';
import { type BrowserEnd, BrowserProcess } from './browser-process';
import { Downloads } from './downloads';
import { requireBrowser } from './find-browser';
import {
  BLANK_PAGE,
  launchArguments,
  launchEnvironment,
  type LaunchSettings,
  profileArguments,
} from './launch-arguments';
import { PopupBlocker } from './popup-blocker';
import { OwnUserAgent } from './user-agent';

const START_LIMIT_MS = 60_000;
const OPEN_LIMIT_MS = 30_000;
/** The browser of a run that was killed holds the profile for about two more seconds. */
const PROFILE_WAIT_MS = 15_000;
const RETRY_MS = 200;
const PROFILE_IN_USE_CODES = [0, 21];

export interface BrowserSettings extends LaunchSettings {
  env: NodeJS.ProcessEnv;
  userAgentSuffix: string;
}

/** Looked for at each launch, since an update may move the browser. */
export interface FoundBrowser extends BrowserSettings {
  executable: string;
}

/** A page that waits to be set up; `Runtime.runIfWaitingForDebugger` lets it go. */
export interface Target {
  readonly id: string;
  readonly session: Session;
}

async function startProcess(settings: FoundBrowser, userAgent: string | undefined) {
  const args = [...launchArguments(settings), ...(userAgent ? [`--user-agent=${userAgent}`] : [])];
  const giveUpAt = realTime.monotonic() + PROFILE_WAIT_MS;
  for (let failures = 0; ; await sleep(realTime, RETRY_MS)) {
    const start = await tryToStart(settings, args);
    if (!start.end) return start;
    const { exitCode, signal, output } = start.end;
    const mayRetry = PROFILE_IN_USE_CODES.includes(exitCode ?? -1)
      ? realTime.monotonic() < giveUpAt
      : // Now and then Windows refuses a start for no lasting reason.
        !start.wasHung && failures++ === 0;
    if (!mayRetry)
      throw new Error(`${settings.executable} did not start (${signal ?? exitCode}): ${output.trim()}`);
  }
}

async function tryToStart({ executable, env }: FoundBrowser, args: string[]) {
  let process: BrowserProcess | undefined;
  try {
    process = new BrowserProcess(executable, args, env);
    const asked = process.root.send('Browser.getVersion');
    return { process, version: await withTimeLimit(realTime, START_LIMIT_MS, asked) };
  } catch (error) {
    await process?.close();
    const end: BrowserEnd = (await process?.ended) ?? { exitCode: null, signal: null, output: String(error) };
    return { end, wasHung: error instanceof TimeoutError };
  }
}

/** A running browser, which has no windows but those that it was asked for. */
export class Browser {
  readonly root: Session;
  readonly ended: Promise<BrowserEnd>;
  readonly product: string;
  readonly isHeadless: boolean;
  readonly downloads: Downloads;
  readonly popupBlocker: PopupBlocker;
  readonly #process: BrowserProcess;
  readonly #settings: FoundBrowser;
  readonly #openings = new SerialQueue();
  /** Without a screen, the page that the browser started with; it opens all others. */
  readonly #opener = Promise.withResolvers<Target>();
  #openerId: string | undefined;
  #awaited: { isIt(info: Protocol.Target.TargetInfo): boolean; take(target: Target): void } | undefined;

  /** The app's very first start, and the first after an update of the browser, cost one more for the User-Agent. */
  static async launch(wanted: BrowserSettings): Promise<Browser> {
    const env = launchEnvironment(wanted.env);
    const settings = { ...wanted, env, executable: requireBrowser(env) };
    const userAgent = new OwnUserAgent(settings);
    if (userAgent.mustBeAsked) {
      const { process, version } = await startProcess({ ...settings, isOffscreen: true }, undefined);
      userAgent.learn(version);
      await process.close();
    }
    for (;;) {
      const { process, version } = await startProcess(settings, userAgent.withSuffix);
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
    this.root = process.root;
    this.ended = process.ended;
    this.product = version.product;
    this.isHeadless = settings.headlessScreens !== undefined;
    this.popupBlocker = new PopupBlocker(this.root);
    this.downloads = new Downloads(this.root, settings.profileFolder, settings.env);

    process.killWhenFrozen();
    this.root.on('Target.attachedToTarget', (event) => this.#sortOut(event));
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
    return this.#awaitTarget(() =>
      this.isHeadless ? this.#openPopup(bounds) : this.#openAppWindow().catch(() => this.#openAppWindow()),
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
  #awaitTarget(open: () => Promise<unknown>): Promise<Target> {
    return this.#openings.add(async () => {
      const { promise, resolve, reject } = Promise.withResolvers<Target>();
      const isIt = ({ openerId }: Protocol.Target.TargetInfo) => !openerId || openerId === this.#openerId;
      this.#awaited = { isIt, take: resolve };
      open().catch(reject);
      const lost = this.root.onClose(() => reject(new Error('the browser has gone')));
      try {
        return await withTimeLimit(realTime, OPEN_LIMIT_MS, promise, 'the browser opened no window');
      } finally {
        this.#awaited = undefined;
        lost[Symbol.dispose]();
      }
    });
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
  #openAppWindow(): Promise<void> {
    const { executable, env, profileFolder } = this.#settings;
    return new Promise((resolve, reject) => {
      const present = existsSync(executable) ? executable : requireBrowser(env);
      const messenger = spawn(present, [...profileArguments(profileFolder), `--app=${BLANK_PAGE}`], {
        env,
        stdio: 'ignore',
        timeout: OPEN_LIMIT_MS,
      })
        .once('spawn', resolve)
        .on('error', reject);
      // Or it would take the place of a browser that froze, and keep the next one from the profile.
      const orphaned = this.root.onClose(() => messenger.kill('SIGKILL'));
      messenger.once('close', () => dispose(orphaned));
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
      target.session.post('Runtime.runIfWaitingForDebugger');
      this.root.post('Target.closeTarget', { targetId: target.id });
    }
    target.session.post('Runtime.runIfWaitingForDebugger');
  }
}
