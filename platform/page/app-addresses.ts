/**
 * A browser refuses `app:` to whatever asks for it by the rules of CORS, and to a page whose content security policy
 * does not name it, before the host hears of the request. So the page's elements, requests and styles ask for an
 * address on the page's own origin instead, which the host answers in the same way.
 *
 * It reaches the page's world as source text, and so uses nothing outside itself.
 */
export function aliasAppScheme(reservedOrigin: string, appPath: string, partBytes: number): void {
  const base = (isWebApp() ? origin : reservedOrigin) + appPath;
  /** Also inside markup, styles and lists. */
  const alias = (text: string) =>
    text.replace(
      /(^|["'(=,]\s*)app:\/\/([^/?#\s"')]+)/gi,
      (_, before: string, host: string) => before + base + host,
    );
  const original = (address: string) =>
    address.startsWith(base) ? `app://${address.slice(base.length)}` : address;
  const aliasIfText = <T>(value: T) => (typeof value === 'string' ? alias(value) : value);

  /** A frame of another origin must not read what was meant for the page. */
  function isWebApp(): boolean {
    try {
      return /^https?:/.test(origin) && top?.location.origin === origin;
    } catch {
      return false;
    }
  }

  function wrapAccessor(prototype: object, name: string, read = (value: string) => value): void {
    const { get, set, ...rest } = Object.getOwnPropertyDescriptor(prototype, name) ?? {};
    if (!get) return;
    Object.defineProperty(prototype, name, {
      ...rest,
      get() {
        return read(get.call(this) as string);
      },
      set(value: unknown) {
        set?.call(this, aliasIfText(value));
      },
    });
  }

  const LOADING = ['src', 'srcset', 'poster', 'currentSrc'];
  const elements = [
    HTMLImageElement,
    HTMLMediaElement,
    HTMLVideoElement,
    HTMLSourceElement,
    HTMLTrackElement,
    SVGImageElement,
  ];
  for (const { prototype } of elements) {
    for (const name of LOADING) wrapAccessor(prototype, name, original);
    const { getAttribute, setAttribute } = prototype;
    prototype.getAttribute = function (name) {
      const value = getAttribute.call(this, name);
      return value && original(value);
    };
    prototype.setAttribute = function (name, value) {
      setAttribute.call(this, name, [...LOADING, 'href'].includes(name) ? aliasIfText(value) : value);
    };
  }
  window.Audio = new Proxy(Audio, {
    construct: (target, args, newTarget) =>
      Reflect.construct(target, args.map(aliasIfText), newTarget) as object,
  });

  // Markup
  for (const { prototype } of [Element, ShadowRoot]) wrapAccessor(prototype, 'innerHTML');
  const { insertAdjacentHTML } = Element.prototype;
  Element.prototype.insertAdjacentHTML = function (position, markup) {
    insertAdjacentHTML.call(this, position, aliasIfText(markup));
  };

  // Requests: the scheme is only read, and what a page would send there must not reach the host.
  const aliasToRead = (address: string, method: string) =>
    /^(get|head)$/i.test(method) ? alias(address) : address;
  const { fetch } = window;
  window.fetch = (input, init) => {
    const { url, method } = input instanceof Request ? input : { url: String(input), method: 'GET' };
    const address = aliasToRead(url, init?.method ?? method);
    if (!address.startsWith(base)) return fetch(input, init);
    return fetchWhole(new Request(input instanceof Request ? new Request(address, input) : address, init));
  };

  /** The host gives an answer only whole, so a long file is read in parts. */
  async function fetchWhole(request: Request): Promise<Response> {
    if (request.method !== 'GET' || request.headers.has('range')) return fetch(request);
    const head = await fetch(new Request(request, { method: 'HEAD' }));
    const length = Number(head.headers.get('content-length'));
    if (length <= partBytes) return fetch(request);
    const parts: Blob[] = [];
    for (let start = 0; start < length; start += partBytes) {
      const range = `bytes=${start}-${Math.min(start + partBytes, length) - 1}`;
      const part = await fetch(new Request(request, { headers: { range } }));
      if (part.status !== 206) throw new TypeError('Failed to fetch');
      parts.push(await part.blob());
    }
    return new Response(new Blob(parts), head);
  }

  const { open } = XMLHttpRequest.prototype;
  XMLHttpRequest.prototype.open = function (method: string, url: string | URL, ...rest: unknown[]) {
    Reflect.apply(open, this, [method, aliasToRead(String(url), method), ...rest]);
  };

  // Styles may load `app:` as it is, unless a policy forbids it.
  document.addEventListener('securitypolicyviolation', ({ blockedURI }) => {
    if (!/^app\b/.test(blockedURI)) return;
    for (const { style } of document.querySelectorAll<HTMLElement>('[style*="app://"]')) aliasStyle(style);
    for (const sheet of [...document.styleSheets, ...document.adoptedStyleSheets]) aliasRules(sheet);
  });

  function aliasStyle(style: CSSStyleDeclaration): void {
    if (style.cssText.includes('app://')) style.cssText = alias(style.cssText);
  }

  function aliasRules(group: object): void {
    try {
      for (const rule of (group as CSSStyleSheet).cssRules ?? []) {
        if (rule instanceof CSSStyleRule) aliasStyle(rule.style);
        aliasRules(rule);
      }
    } catch {
      // A sheet of another origin shows nobody its rules.
    }
  }
}
