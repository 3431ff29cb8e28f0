import type { Emitter } from '@corvantile/framework/emitter';
import { isSameOrigin } from '@corvantile/framework/text/origins';
import { frameStubSource } from '@corvantile/platform-page/page-stub';
import type { Protocol } from 'devtools-protocol';
import type { Frame, PageEvents } from '../../page.types';
import type { Target } from '../browser/browser';
import type { PopupBlocker } from '../browser/popup-blocker';
import type { Session } from '../devtools/session';

type LiveFrame = { -readonly [Key in keyof Frame]: Frame[Key] };

/** Follows the frames of a page, those in other processes included. A frame stays one object for its life. */
export class FrameTree {
  readonly #frames = new Map<string, LiveFrame>();
  /** Which process shows a frame: all frames of one share a session. */
  readonly #sessions = new WeakMap<Frame, Session>();
  readonly #mainSession: Session;
  readonly #mainId: string;
  readonly #events: Emitter<PageEvents>;
  readonly #popupBlocker: PopupBlocker;

  constructor({ id, session }: Target, events: Emitter<PageEvents>, popupBlocker: PopupBlocker) {
    this.#mainId = id;
    this.#mainSession = session;
    this.#events = events;
    this.#popupBlocker = popupBlocker;
    this.#frames.set(id, { id, parentId: null, name: '', url: '' });
    session.on('Inspector.targetCrashed', () => this.#removeBelow(id));
    this.#follow(session);
  }

  all(): Frame[] {
    return [...this.#frames.values()];
  }

  /** Whether the user has clicked or typed in a frame of this page during the last few seconds. */
  async isInUse(frameId: string): Promise<boolean> {
    const frame = this.#frames.get(frameId);
    const session = frame && this.#sessions.get(frame);
    if (!session) return false;
    try {
      // In a world of its own, where the frame's scripts cannot forge the answer.
      const world = await session.send('Page.createIsolatedWorld', { frameId, worldName: 'user-activation' });
      const { result } = await session.send('Runtime.evaluate', {
        expression: 'navigator.userActivation.isActive',
        contextId: world.executionContextId,
      });
      return result.value === true;
    } catch {
      return false;
    }
  }

  #follow(session: Session): void {
    session.on('Page.frameAttached', ({ frameId, parentFrameId }) =>
      this.#add(frameId, parentFrameId, session),
    );
    session.on('Page.frameDetached', ({ frameId, reason }) => {
      // A swapped frame lives on in another process, which may have told of its new frames already.
      if (reason === 'swap') return;
      this.#removeBelow(frameId);
      this.#frames.delete(frameId);
    });
    session.on('Page.frameStartedNavigating', (event) => this.#announce(event));
    session.on('Page.frameNavigated', ({ frame }) => this.#commit(frame, session));
    session.on('Page.navigatedWithinDocument', ({ frameId, url }) => {
      const frame = this.#frames.get(frameId);
      if (frame) frame.url = url;
      this.#events.emit('navigated-in-page', url, frameId === this.#mainId);
    });
    session.on('Page.windowOpen', ({ url, userGesture }) => {
      if (userGesture || this.#showsOnlyOwnFrames(session)) this.#events.emit('new-window', url);
    });
    session.on('Page.frameRequestedNavigation', ({ frameId, disposition, url }) => {
      if (disposition !== 'newTab' && disposition !== 'newWindow') return;
      const ask = () => this.#events.emit('new-window', url);
      if (frameId === this.#mainId) ask();
      else void this.#popupBlocker.letsThrough(url).then((isClicked) => isClicked && ask());
    });
    session.on('Target.attachedToTarget', ({ sessionId, targetInfo }) => {
      const child = session.child(sessionId);
      if (targetInfo.type === 'iframe') this.#follow(child);
      child.post('Runtime.runIfWaitingForDebugger');
    });

    session.post('Page.enable');
    session.post('Page.addScriptToEvaluateOnNewDocument', { source: frameStubSource });
    // Workers and worklets wait for the host just as frames do, even when the filter hides them from it.
    session.post('Target.setAutoAttach', {
      autoAttach: true,
      waitForDebuggerOnStart: true,
      flatten: true,
      filter: [{ type: 'service_worker', exclude: true }, {}],
    });
  }

  /** A request for a window names no frame, only the process. Other origins have their own, but `data:` may not. */
  #showsOnlyOwnFrames(session: Session): boolean {
    const ownUrl = this.#frames.get(this.#mainId)?.url ?? '';
    const isForeign = ({ url }: Frame) => /^(https?|data):/.test(url) && !isSameOrigin(url, ownUrl);
    return (
      session === this.#mainSession &&
      !this.all().some((frame) => frame.parentId && this.#sessions.get(frame) === session && isForeign(frame))
    );
  }

  #add(id: string, parentId: string, session: Session): void {
    if (this.#frames.has(id)) return;
    const frame = { id, parentId, name: '', url: '' };
    this.#frames.set(id, frame);
    this.#sessions.set(frame, session);
    this.#events.emit('frame-created', frame);
  }

  #announce({ frameId, url, navigationType }: Protocol.Page.FrameStartedNavigatingEvent): void {
    const frame = this.#frames.get(frameId);
    if (!frame) return;
    const isSameDocument = navigationType === 'sameDocument' || navigationType === 'historySameDocument';
    this.#events.emit('navigation-started', {
      url,
      isSameDocument,
      isMainFrame: frameId === this.#mainId,
      frame,
    });
  }

  #commit(committed: Protocol.Page.Frame, session: Session): void {
    const frame = this.#frames.get(committed.id);
    if (!frame) return;
    this.#removeBelow(frame.id);
    this.#sessions.set(frame, session);
    frame.name = committed.name ?? '';
    frame.url = addressOf(committed);
  }

  #removeBelow(parentId: string): void {
    for (const frame of this.#frames.values()) {
      if (frame.parentId !== parentId) continue;
      this.#removeBelow(frame.id);
      this.#frames.delete(frame.id);
    }
  }
}

/** For the browser's error page, the address that failed. */
export function addressOf(frame: Protocol.Page.Frame): string {
  return frame.unreachableUrl ?? frame.url + (frame.urlFragment ?? '');
}
