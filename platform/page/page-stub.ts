import { APP_ALIAS_DOMAIN, type BridgeMessage, JOIN_EVENT, type StubMessage } from './host-protocol';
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

/** The browser refuses `app:` to fetch and XMLHttpRequest before the host hears of the request. */
function aliasAppScheme(aliasDomain: string): void {
  const alias = <T>(address: T): T | string => {
    const text = address instanceof Request ? address.url : String(address);
    return /^app:\/\//i.test(text)
      ? text.replace(/^app:\/\/([^/?#]*)/i, `https://$1${aliasDomain}`)
      : address;
  };
  const { fetch } = window;
  window.fetch = (input, init) => {
    const address = alias(input);
    return fetch(input instanceof Request && address !== input ? new Request(address, input) : address, init);
  };
  const { open } = XMLHttpRequest.prototype;
  XMLHttpRequest.prototype.open = function (method: string, url: string | URL, ...rest: unknown[]) {
    Reflect.apply(open, this, [method, alias(url), ...rest]);
  };
}

/** It offers to print, translate and leave the app. */
function hideBrowserMenu(): void {
  addEventListener('contextmenu', (event) => event.preventDefault());
}

/** What the host runs in the page's own world, ahead of the bridge script and of the page. */
export function pageStubSource(): string {
  // Under tsx, esbuild's `keepNames` wraps every named function in a helper of this name.
  return `{
    const __name = (fn) => fn;
    (${joinBridge})(${linkWorlds}, ${JSON.stringify(JOIN_EVENT)});
    (${hideBrowserMenu})();
    (${aliasAppScheme})(${JSON.stringify(APP_ALIAS_DOMAIN)});
  }`;
}
