import type { Size } from '@corvantile/framework/geometry';
import { isNode } from './run-context';

/** Marks a script element that has loaded, for callers that come later. */
export const SCRIPT_LOADED_ATTR = 'data-load-fired';

/** Null outside pages. */
export function getWindow(): Window | null {
  return isNode || typeof window === 'undefined' ? null : window;
}

/** Null outside pages. */
export function getDocument(): Document | null {
  return getWindow()?.document ?? null;
}

/** A global that the bridge script or the page's host has set; nothing outside pages. */
export function getPageGlobal<T>(name: `__${string}__`): T | undefined {
  return (getWindow() as Record<string, T | undefined> | null)?.[name];
}

// @unused
export function isServer(): boolean {
  return typeof getDocument()?.createElement !== 'function';
}

// @unused
export function getWindowSize(): Size {
  const page = getWindow();
  return { width: page?.innerWidth ?? 0, height: page?.innerHeight ?? 0 };
}

export function setDocumentCursor(cursor: string): void {
  const page = getDocument();
  if (page) page.body.style.cursor = cursor;
}

// @unused
export function hasVisibleBox(element: Element): boolean {
  const { width, height } = element.getBoundingClientRect();
  return width > 0 && height > 0;
}

export function isImageBroken(image: HTMLImageElement): boolean {
  return image.complete && image.naturalWidth === 0 && image.src !== '';
}

// @unused
export function calcContentHeight(element: Element): number {
  // An SVG child has no offset height.
  const children = Array.from(element.children) as Partial<HTMLElement>[];
  return children.reduce((height, child) => height + (child.offsetHeight ?? 0), 0);
}

// @unused
export function createLinkIfNotExist(
  id: string,
  { href = '', rel = 'stylesheet' }: { href?: string; rel?: string } = {},
): void {
  const page = getDocument();
  if (!page || page.getElementById(id)) return;
  page.head.append(Object.assign(page.createElement('link'), { id, href, rel }));
}

export interface ScriptOptions {
  src?: string;
  code?: string;
  async?: boolean;
  /** Runs once, also when the script had loaded before, and never inside the call. */
  onLoad?: () => void;
  attrs?: Readonly<Record<string, string>>;
}

/** Adds the script to the body, or to the element named by `parentId` if the page has one. */
// @unused
export function createScriptIfNotExists(id: string, options: ScriptOptions, parentId?: string): void {
  const page = getDocument();
  if (!page) return;
  const existing = page.getElementById(id);
  if (existing) {
    if (options.onLoad) whenLoaded(existing, options.onLoad);
    return;
  }
  const parent = parentId ? page.getElementById(parentId) : page.body;
  parent?.append(createScript(page, id, options));
}

function createScript(
  page: Document,
  id: string,
  { src, code, async, onLoad, attrs }: ScriptOptions,
): HTMLElement {
  const script = Object.assign(page.createElement('script'), { id, type: 'text/javascript' });
  if (src) script.src = src;
  if (async) script.async = true;
  whenLoaded(script, () => script.setAttribute(SCRIPT_LOADED_ATTR, 'true'));
  if (onLoad) whenLoaded(script, onLoad);
  for (const [name, value] of Object.entries(attrs ?? {})) script.setAttribute(name, value);
  if (code) script.textContent = code;
  return script;
}

function whenLoaded(script: HTMLElement, onLoad: () => void): void {
  if (script.getAttribute(SCRIPT_LOADED_ATTR) === 'true') queueMicrotask(onLoad);
  else script.addEventListener('load', () => onLoad(), { once: true });
}

/** Offers the data as a file to save. */
// @unused
export function downloadJSON(data: unknown, name: string): void {
  const href = URL.createObjectURL(new Blob([JSON.stringify(data, null, 2)], { type: 'application/json' }));
  const link = Object.assign(document.createElement('a'), { href, download: name });
  document.body.append(link);
  link.click();
  link.remove();
  URL.revokeObjectURL(href);
}
