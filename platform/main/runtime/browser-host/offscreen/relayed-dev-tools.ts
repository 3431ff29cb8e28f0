import type { Browser } from '../browser/browser';
import type { Session } from '../devtools/session';
import { DEV_TOOLS_SIZE, type PageTarget, placeDevTools } from '../pages/page-target';

const FRONT_END = 'devtools://devtools/bundled/devtools_app.html?ws=relayed';
const TO_PAGE = '__toInspectedPage';
const FROM_PAGE = '__fromInspectedPage';

/** The front end believes that it has a socket. A real debugging port would be open to every program on the computer. */
const SOCKET_SOURCE = `globalThis.WebSocket = class {
  constructor() {
    globalThis.${FROM_PAGE} = (data) => this.onmessage?.({ data });
    setTimeout(() => this.onopen?.());
  }
  send(text) { ${TO_PAGE}(text); }
  close() {}
};`;

interface Command {
  id: number;
  method: string;
  params?: object;
  sessionId?: string;
}

/** Shows the developer tools of a page of the headless browser in a window of another. Settles when they are closed. */
export async function showRelayedDevTools(target: PageTarget, onScreen: Browser): Promise<void> {
  const inspected = await target.browser.attach(target.id);
  try {
    // Chromium (156) crashes when its developer tools work in a window without tabs.
    const { id: targetId, session: tools } = await onScreen.openTabbedWindow(DEV_TOOLS_SIZE);
    const closed = new Promise<void>((resolve) => tools.onClose(resolve));
    const close = () => onScreen.root.post('Target.closeTarget', { targetId });
    if (inspected.isClosed) close();
    inspected.onClose(close);

    relay(tools, inspected);
    await tools.send('Runtime.runIfWaitingForDebugger');
    await placeDevTools(onScreen, targetId);
    tools.post('Page.navigate', { url: FRONT_END });
    await closed;
  } finally {
    await inspected.root.send('Target.detachFromTarget', { sessionId: inspected.id });
  }
}

function relay(tools: Session, inspected: Session): void {
  const tell = (message: object) =>
    tools.post('Runtime.evaluate', {
      expression: `${FROM_PAGE}(${JSON.stringify(JSON.stringify(message))})`,
    });
  const passEventsOf = (session: Session, sessionId?: string) => {
    session.onAny((method, params) => tell({ method, params, sessionId }));
    session.on('Target.attachedToTarget', (child) =>
      passEventsOf(session.child(child.sessionId), child.sessionId),
    );
  };
  passEventsOf(inspected);

  tools.on('Runtime.bindingCalled', ({ payload }) => {
    const { id, method, params, sessionId } = JSON.parse(payload) as Command;
    (sessionId ? inspected.child(sessionId) : inspected).sendUntyped(method, params).then(
      (result) => tell({ id, sessionId, result }),
      (error: Error) => tell({ id, sessionId, error: { code: -32_000, message: error.message } }),
    );
  });
  tools.post('Page.enable');
  tools.post('Runtime.enable');
  tools.post('Runtime.addBinding', { name: TO_PAGE });
  tools.post('Page.addScriptToEvaluateOnNewDocument', { source: SOCKET_SOURCE });
}
