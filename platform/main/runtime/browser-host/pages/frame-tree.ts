import type { Emitter } from '@corvantile/framework/emitter';
import type { Protocol } from 'devtools-protocol';
import type { Frame, PageEvents } from '../../page.types';
import type { Target } from '../browser/browser';
import type { Session } from '../devtools/session';

type LiveFrame = { -readonly [Key in keyof Frame]: Frame[Key] };

/** Follows the frames of a page, those in other processes included. A frame stays one object for its life. */
export class FrameTree {
  readonly #frames = new Map<string, LiveFrame>();
  readonly #mainId: string;
  readonly #events: Emitter<PageEvents>;
  readonly #userAgent: string;

  constructor({ id, session }: Target, events: Emitter<PageEvents>, userAgent: string) {
    this.#mainId = id;
    this.#events = events;
    this.#userAgent = userAgent;
    this.#frames.set(id, { id, parentId: null, name: '', url: '' });
    session.on('Inspector.targetCrashed', () => this.#removeBelow(id));
    this.#follow(session);
  }

  all(): Frame[] {
    return [...this.#frames.values()];
  }

  #follow(session: Session): void {
    session.on('Page.frameAttached', ({ frameId, parentFrameId }) => this.#add(frameId, parentFrameId));
    session.on('Page.frameDetached', ({ frameId, reason }) => {
      // A swapped frame lives on in another process, which may have told of its new frames already.
      if (reason === 'swap') return;
      this.#removeBelow(frameId);
      this.#frames.delete(frameId);
    });
    session.on('Page.frameStartedNavigating', (event) => this.#announce(event));
    session.on('Page.frameNavigated', ({ frame }) => this.#commit(frame));
    session.on('Page.navigatedWithinDocument', ({ frameId, url }) => {
      const frame = this.#frames.get(frameId);
      if (frame) frame.url = url;
      this.#events.emit('navigated-in-page', url, frameId === this.#mainId);
    });
    session.on('Page.windowOpen', ({ url }) => this.#events.emit('new-window', url));
    session.on('Page.frameRequestedNavigation', ({ disposition, url }) => {
      if (disposition === 'newTab' || disposition === 'newWindow') this.#events.emit('new-window', url);
    });
    session.on('Target.attachedToTarget', ({ sessionId }) => {
      const frameSession = session.child(sessionId);
      this.#follow(frameSession);
      frameSession.post('Runtime.runIfWaitingForDebugger');
    });

    session.post('Page.enable');
    session.post('Emulation.setUserAgentOverride', { userAgent: this.#userAgent });
    session.post('Target.setAutoAttach', {
      autoAttach: true,
      waitForDebuggerOnStart: true,
      flatten: true,
      filter: [{ type: 'iframe' }],
    });
  }

  #add(id: string, parentId: string): void {
    if (this.#frames.has(id)) return;
    const frame = { id, parentId, name: '', url: '' };
    this.#frames.set(id, frame);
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

  #commit(committed: Protocol.Page.Frame): void {
    const frame = this.#frames.get(committed.id);
    if (!frame) return;
    this.#removeBelow(frame.id);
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
