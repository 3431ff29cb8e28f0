import { pathToFileURL } from 'node:url';
import {
  type Answer,
  BRIDGE_WORLD,
  HOST_GLOBAL,
  type PageMessage,
  POST_BINDING,
  RECEIVER,
} from '@corvantile/platform-page/host-protocol';
import { decode, encode } from '@corvantile/platform-page/wire-codec';
import type { Protocol } from 'devtools-protocol';
import { type BridgeScope, isInScope } from '../../bridge-scope';
import type { PageDocument } from '../../page-document';
import type { Page } from '../../page.types';
import type { Target } from '../browser/browser';
import type { Session } from '../devtools/session';
import type { BrowserWeb } from '../web/browser-web';
import { PRIVATE_PATH } from '../web/private-requests';
import { BrowserDocument } from './browser-document';
import type { LastWords } from './last-words';
import { type Parcel, toParcel } from './parcels';
import type { SyncAnswers } from './sync-answers';

/** Who deals with the three kinds of message. */
export interface Inbox {
  hear(sender: PageDocument, channel: string, args: unknown[]): void;
  answer(sender: PageDocument, channel: string, args: unknown[]): Promise<Answer>;
  answerSync(sender: PageDocument, channel: string, args: unknown[]): Answer;
}

export interface BridgeScript {
  path: string;
  source: string;
  scope: BridgeScope;
  argv: readonly string[];
}

export interface BridgeHost {
  readonly inbox: Inbox;
  readonly syncAnswers: SyncAnswers;
  readonly lastWords: LastWords;
  readonly web: BrowserWeb;
  onCookiesChanged(): void;
}

const WAIT_FUNCTION = 'waitInDebugger';

/** Runs the bridge script in each document of a page's main frame that lies in its scope, and carries its messages. */
export class BridgeLine {
  readonly #page: Page;
  readonly #session: Session;
  readonly #host: BridgeHost;
  /** The bridge script's world in the current document: the only sender that is heard. */
  #world: Protocol.Runtime.ExecutionContextDescription | undefined;
  #document: BrowserDocument | undefined;
  #lastSync: { ticket: string; answer: string } | undefined;
  #breakpointId: string | undefined;

  constructor(page: Page, { id, session }: Target, script: BridgeScript, host: BridgeHost) {
    this.#page = page;
    this.#session = session;
    this.#host = host;

    session.on('Runtime.executionContextCreated', ({ context }) => {
      const frameId = (context.auxData as { frameId?: string } | undefined)?.frameId;
      const isBridgeWorld = context.name === BRIDGE_WORLD && frameId === id;
      // The prelude asks the same, but in a process that a stranger's page may have taken over.
      if (isBridgeWorld && isInScope(page.getUrl(), script.scope)) this.#world = context;
    });
    session.on('Runtime.executionContextsCleared', () => this.#forgetDocument());
    session.on('Inspector.targetCrashed', () => this.#forgetDocument());
    session.onClose(() => this.endDocument());
    session.on('Runtime.bindingCalled', ({ name, payload, executionContextId }) => {
      if (name !== POST_BINDING || executionContextId !== this.#world?.id) return;
      const message = decode(payload) as PageMessage;
      if (message[0] === 'begin') this.#beginDocument(this.#world, message[1]);
      else if (this.#document) this.#receive(this.#document, message);
    });

    session.post('Runtime.addBinding', { name: POST_BINDING, executionContextName: BRIDGE_WORLD });
    for (const source of [preludeSource(script), guardedSource(script)]) {
      session.post('Page.addScriptToEvaluateOnNewDocument', { source, worldName: BRIDGE_WORLD });
    }
  }

  get document(): BrowserDocument | undefined {
    return this.#document;
  }

  endDocument(): void {
    this.#document?.end();
  }

  /**
   * Answers a page that waits in the debugger because its policy forbids the request for the answer; false
   * when it has paused for another reason. The answer travels as the condition of a breakpoint on the next
   * line, since the browser holds back every command that runs code while a navigation is under way.
   */
  answerPause([frame]: Protocol.Debugger.CallFrame[]): boolean {
    if (frame?.functionName !== WAIT_FUNCTION || !this.#lastSync) return false;
    const { ticket, answer } = this.#lastSync;
    this.#lastSync = undefined;
    this.#host.syncAnswers.drop(ticket);
    if (this.#breakpointId)
      this.#session.post('Debugger.removeBreakpoint', { breakpointId: this.#breakpointId });
    this.#session
      .send('Debugger.setBreakpoint', {
        location: { scriptId: frame.location.scriptId, lineNumber: frame.location.lineNumber + 1 },
        condition: `(${HOST_GLOBAL}.answer = ${JSON.stringify(answer)}, false)`,
      })
      .then(
        ({ breakpointId }) => (this.#breakpointId = breakpointId),
        () => {},
      );
    return true;
  }

  #post(world: Protocol.Runtime.ExecutionContextDescription, json: Parcel['json']): void {
    const head = `{"functionDeclaration":"t=>${RECEIVER}(t)","uniqueContextId":"${world.uniqueId}","arguments":[{"value":`;
    const tail = '}]}';
    this.#session.postJson(
      'Runtime.callFunctionOn',
      typeof json === 'string' ? head + json + tail : [head, json, tail],
    );
  }

  #beginDocument(world: Protocol.Runtime.ExecutionContextDescription, secret: string): void {
    const document = new BrowserDocument(this.#page, (json) => this.#post(world, json));
    this.#document = document;
    // One can still come while its window closes.
    if (this.#page.isDestroyed()) document.end();
    this.#host.lastWords.expectFrom(document, secret, (message) => this.#receive(document, message));
  }

  #receive(document: BrowserDocument, message: PageMessage): void {
    const { inbox, syncAnswers } = this.#host;
    if (message[0] === 'send') inbox.hear(document, message[1], message[2]);
    else if (message[0] === 'invoke') void this.#answer(document, message[1], message[2], message[3]);
    else if (message[0] === 'zoom') {
      if (!document.hasEnded) this.#page.setZoomFactor(message[1]);
    } else if (message[0] === 'cookies') this.#host.onCookiesChanged();
    else if (message[0] === 'last') {
      if (document.isNews(message[1])) this.#receive(document, message[2]);
    } else if (message[0] === 'sync') {
      const answer = orItsFailure(encode, inbox.answerSync(document, message[1], message[2]));
      this.#lastSync = { ticket: message[3], answer };
      syncAnswers.put(message[3], answer);
    }
  }

  async #answer(document: BrowserDocument, channel: string, args: unknown[], id: number): Promise<void> {
    const answer = await this.#host.inbox.answer(document, channel, args);
    if (!document.hasEnded) document.deliver(orItsFailure((sent) => toParcel(['answer', id, sent]), answer));
  }

  #forgetDocument(): void {
    this.endDocument();
    if (this.#lastSync) this.#host.syncAnswers.drop(this.#lastSync.ticket);
    this.#document = this.#world = this.#lastSync = undefined;
  }
}

/** A result that cannot be cloned must not leave the page waiting. */
function orItsFailure<Written>(write: (answer: Answer) => Written, answer: Answer): Written {
  try {
    return write(answer);
  } catch (error) {
    return write([false, String(error)]);
  }
}

/** Frames, strangers, the blank first page and the browser's error pages get no bridge. */
function preludeSource({ argv, scope }: BridgeScript): string {
  const isOwn = `(${isInScope})(location.href, ${JSON.stringify(scope)})`;
  return `if (window === top && ${isOwn}) globalThis.${HOST_GLOBAL} = {
    argv: ${JSON.stringify(argv)},
    privatePath: '${PRIVATE_PATH}',
    ${WAIT_FUNCTION}() {
      this.answer = undefined;
      debugger;
      return this.answer;
    },
  };`;
}

function guardedSource({ source, path }: BridgeScript): string {
  return `if (globalThis.${HOST_GLOBAL}) (function () {${source}\n})();\n//# sourceURL=${pathToFileURL(path).href}`;
}
