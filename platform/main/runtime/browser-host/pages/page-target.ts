import { dispose } from '@corvantile/framework/disposable';
import type { Emitter } from '@corvantile/framework/emitter';
import { pageStubSource } from '@corvantile/platform-page/page-stub';
import { isInScope } from '../../bridge-scope';
import type { GoneDetails, GoneReason, Page, PageEvents } from '../../page.types';
import type { Browser, Target } from '../browser/browser';
import type { Session } from '../devtools/session';
import { realTime } from '../real-time';
import { PRIVATE_PATH } from '../web/private-requests';
import { type BridgeHost, BridgeLine, type BridgeScript } from './bridge-line';
import { traceFrameProcesses } from './frame-processes';
import { FrameTree } from './frame-tree';
import type { Navigation } from './navigation';
import { ScriptWatch } from './script-watch';

const CLOSE_LIMIT_MS = 1000;
export const DEV_TOOLS_SIZE = { width: 1000, height: 640 };
const DEV_TOOLS_PLACES = [80, 130, 180, 230];
let devToolsShown = 0;

const GONE_REASONS: Record<string, GoneReason> = {
  normal: 'clean-exit',
  abnormal: 'abnormal-exit',
  killed: 'killed',
  oom: 'oom',
  'oom killed': 'oom',
  'failed to launch': 'launch-failed',
  'integrity failure': 'integrity-failure',
};

export interface PageParts {
  page: Page & Emitter<PageEvents>;
  navigation: Navigation;
  bridgeScript: BridgeScript | undefined;
  host: BridgeHost;
  onGone(details: GoneDetails): void;
}

/** What stands behind a page in one browser. A page gets a new one when the browser has died under it. */
export class PageTarget implements Target {
  readonly id: string;
  readonly session: Session;
  readonly browser: Browser;
  readonly frames: FrameTree;
  readonly bridge: BridgeLine | undefined;
  readonly scripts: ScriptWatch;
  #isCrashed = false;
  #processes: Promise<Map<string, number>> | undefined;
  #devTools: Promise<unknown> | undefined;

  /** Nothing here awaits an answer: a new page gives most of them only once it runs. */
  constructor(browser: Browser, target: Target, { page, navigation, bridgeScript, host, onGone }: PageParts) {
    const { session } = target;
    this.id = target.id;
    this.session = session;
    this.browser = browser;

    this.frames = new FrameTree(target, page, browser.popupBlocker);
    session.post('Runtime.enable');
    const scope = bridgeScript?.scope ?? [];
    // A blank frame has its origin from the page around it.
    const isOwn = `(${isInScope})(/^http/.test(origin) ? origin : location.href, ${JSON.stringify(scope)})`;
    session.post('Page.addScriptToEvaluateOnNewDocument', { source: pageStubSource(isOwn, PRIVATE_PATH) });
    host.web.follow(target, navigation);
    this.bridge = bridgeScript && new BridgeLine(page, target, bridgeScript, host);
    this.scripts = new ScriptWatch(session, {
      isExcused: () => this.#isCrashed || navigation.isUnderWay,
      isDevToolsOpen: () => this.isDevToolsOpen,
      answerPause: (frames) => this.bridge?.answerPause(frames) ?? false,
      onUnresponsive: () => page.emit('unresponsive'),
    });
    this.#watchProcess(onGone);
    session.on('Page.javascriptDialogOpening', ({ type }) => {
      const accept = type === 'beforeunload';
      if (accept || browser.isHeadless) session.post('Page.handleJavaScriptDialog', { accept });
    });
    const judge = browser.downloads.addJudge(async ({ frameId, url }) =>
      frameId === this.id
        ? isInScope(navigation.url, scope) && !navigation.mayHaveRefused(url)
        : this.frames.isInUse(frameId),
    );
    session.onClose(() => dispose(judge));
    navigation.follow(target);
  }

  get isCrashed(): boolean {
    return this.#isCrashed;
  }

  get isDevToolsOpen(): boolean {
    return this.#devTools !== undefined;
  }

  /** Settles when the page has taken in its set-up, which a navigation begun earlier would overtake. */
  async run(): Promise<void> {
    // A crash or a close meanwhile is reported on its own way.
    await this.session.send('Runtime.runIfWaitingForDebugger').catch(() => {});
  }

  async processId(frameId = this.id): Promise<number | null> {
    if (this.#isCrashed) return null;
    const known = (await this.#processes?.catch(() => undefined))?.get(frameId);
    // A frame may have moved to another process since, unlike the main frame, whose navigations are watched.
    if (known && frameId === this.id) return known;
    // A trace ends only when the page has a moment to hand in its part.
    this.#processes = this.scripts.interrupt(() => traceFrameProcesses(this.session));
    return (await this.#processes.catch(() => undefined))?.get(frameId) || null;
  }

  /** `show` settles when they are closed again. */
  openDevTools(show: (target: PageTarget) => Promise<void> = () => this.#showDevTools()): void {
    this.#devTools ??= show(this)
      .catch(() => {})
      .finally(() => (this.#devTools = undefined));
  }

  /** Closes the page as its user would, which it hears of. */
  dismiss(): void {
    if (this.#isCrashed) return this.close();
    this.bridge?.endDocument();
    this.session.post('Page.close');
    this.#limitClosing();
  }

  close(): void {
    this.bridge?.endDocument();
    this.browser.root.post('Target.closeTarget', { targetId: this.id });
    this.#limitClosing();
  }

  /** The browser waits for a page that it debugs without limit, so one that hangs is stopped, then crashed. */
  #limitClosing(): void {
    if (this.session.isClosed) return;
    const timer = realTime.after(CLOSE_LIMIT_MS, () => {
      this.browser.root.post('Target.closeTarget', { targetId: this.id });
      this.session.post('Page.crash');
    });
    this.session.onClose(() => dispose(timer));
  }

  /** Settles when they are closed again. */
  async #showDevTools(): Promise<void> {
    const { targetId } = await this.browser.root.send('Target.openDevTools', { targetId: this.id });
    const tools = await this.browser.attach(targetId);
    const closed = new Promise<void>((resolve) => tools.onClose(resolve));
    await placeDevTools(this.browser, targetId);
    await closed;
  }

  #watchProcess(onGone: PageParts['onGone']): void {
    const crashes = this.browser.root.on('Target.targetCrashed', ({ targetId, status, errorCode }) => {
      if (targetId !== this.id) return;
      this.#isCrashed = true;
      this.session.rejectPending('the page has crashed');
      onGone({ reason: GONE_REASONS[status] ?? 'crashed', exitCode: errorCode });
    });
    this.session.onClose(() => dispose(crashes));
    this.session.on('Page.frameNavigated', ({ frame }) => {
      if (frame.id !== this.id) return;
      this.#isCrashed = false;
      this.#processes = undefined;
    });
  }
}

/** Whoever opens those of several pages at once sees them all: each lies a little beside the one before. */
export async function placeDevTools({ root }: Browser, targetId: string): Promise<void> {
  const { windowId } = await root.send('Browser.getWindowForTarget', { targetId });
  const place = DEV_TOOLS_PLACES[devToolsShown++ % DEV_TOOLS_PLACES.length];
  root.post('Browser.setWindowBounds', { windowId, bounds: { left: place, top: place, ...DEV_TOOLS_SIZE } });
}
