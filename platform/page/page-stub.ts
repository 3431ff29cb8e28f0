import { aliasAppScheme } from './app-addresses';
import {
  type BridgeMessage,
  JOIN_EVENT,
  PART_BYTES,
  PrivatePath,
  RESERVED_ORIGIN,
  type StubMessage,
} from './host-protocol';
import { linkWorlds } from './world-link';

// These functions reach the page's own world as source text, so each uses nothing outside itself.

function joinBridge(link: typeof linkWorlds, joinEvent: string): void {
  const join = (event: Event) => {
    event.stopImmediatePropagation();
    const bridge = link((event as MouseEvent).relatedTarget as EventTarget, 'page', (received) => {
      const message = received as BridgeMessage;
      if (message[0] === 'raise') reportError(message[1]);
      else Object.defineProperty(window, message[1], { value: message[2], enumerable: true });
    });
    const post = (message: StubMessage) => bridge.post(message);

    // The browser tells only the world in which something failed.
    addEventListener('error', ({ message, error, filename, lineno, colno }) => {
      post([
        'error',
        { message, stack: String((error as Error | null)?.stack ?? ''), filename, lineno, colno },
      ]);
    });
    addEventListener('unhandledrejection', ({ reason }) => {
      try {
        post(['rejection', reason]);
      } catch {
        post(['rejection', String(reason)]);
      }
    });
  };
  if (window === top) addEventListener(joinEvent, join, { once: true });
}

/** The browser's own menu offers to print, translate and leave the app. */
function hideBrowserMenu(): void {
  addEventListener('contextmenu', (event) => event.preventDefault());
}

/**
 * A window that can reach its opener shares the opener's process, and the browser stops that until the host has closed
 * the window. So none gets an opener: it has a process of its own then, and the page gets null.
 */
function openWithoutOpener(): void {
  const { open } = window;
  window.open = (url, target, features) => open(url, target, `${features ?? ''},noopener`);

  const part = (target: EventTarget) => (target as Partial<HTMLAnchorElement>).relList?.add('noopener');
  for (const type of ['click', 'formdata'])
    addEventListener(type, (event) => event.composedPath().forEach(part), true);
  const { click } = HTMLElement.prototype;
  HTMLElement.prototype.click = function () {
    // Outside the document, its event does not come by here.
    part(this);
    click.call(this);
  };
}

/** Under tsx, esbuild's `keepNames` wraps every named function in a helper of this name. */
const NAME_HELPER = 'const __name = (fn) => fn;';

/** What the host runs in every frame, those of strangers included. */
export const frameStubSource = `{ ${NAME_HELPER} (${openWithoutOpener})(); }`;

/**
 * What the host runs in the page's own world, ahead of the bridge script and of the page. `isOwn` is an expression that
 * tells the app's own documents, which alone learn the host's private path.
 */
export function pageStubSource(isOwn: string, privatePath: string): string {
  const appPath = privatePath + PrivatePath.App;
  return `{
    ${NAME_HELPER}
    (${joinBridge})(${linkWorlds}, ${JSON.stringify(JOIN_EVENT)});
    (${hideBrowserMenu})();
    if (${isOwn}) (${aliasAppScheme})(${JSON.stringify(RESERVED_ORIGIN)}, ${JSON.stringify(appPath)}, ${PART_BYTES});
  }`;
}
