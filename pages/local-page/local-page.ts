/*
 * Helpers that find an element by its id and bind clicks to it. A missing element throws when the
 * page is wired, not at the click; a missing bridge makes the close button do nothing.
 */
import type { PageGlobals } from '@corvantile/corv-shared/desktop/bridge/page-globals';

/** Absent when the bridge script could not start. */
export const bridge = (globalThis as Partial<PageGlobals>).__DESKTOP__BRIDGE__;

export function byId(id: string): HTMLElement {
  const element = document.getElementById(id);
  if (!element) throw new Error(`the page has no #${id}`);
  return element;
}

export function onClick(id: string, action: () => unknown): void {
  byId(id).addEventListener('click', () => void action());
}

export function connectCloseButton(): void {
  onClick('close', () => bridge?.closeWindow?.());
}
