/*
 * Gives the page's globals their type by a bare cast, with no check at run time, and picks the
 * desktop bridge from them.
 */
import type { PageGlobals } from '@corvantile/corv-shared/desktop/bridge/page-globals';

export const globals = globalThis as unknown as PageGlobals;
export const bridge = globals.__DESKTOP__BRIDGE__;
