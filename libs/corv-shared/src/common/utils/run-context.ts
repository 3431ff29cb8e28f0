/** The globals that tell where this code runs. None of them exists everywhere. */
interface Scope {
  process?: { versions?: Record<string, string | undefined>; env?: Record<string, string | undefined> };
  window?: { IS_STORYBOOK?: unknown; STORYBOOK_ENV?: unknown };
  importScripts?: unknown;
}

// Main process and script processes are the same executable, so the build marks the main bundle.
declare const __IS_MAIN_PROCESS__: true | undefined;

const scope = globalThis as Scope;

/** The main process or one of its script processes. */
export const isNode = Boolean(scope.process?.versions?.node);

/** The main process of the desktop app. */
// @unused
export const isElectron = isNode && typeof __IS_MAIN_PROCESS__ !== 'undefined';

/** A page or a page's worker. */
export const isBrowser = !isNode;

// @unused
export const isWorker = isBrowser && !scope.window && typeof scope.importScripts === 'function';

/** A page inside the component workbench. */
// @unused
export const isStorybook =
  isBrowser && (scope.window?.IS_STORYBOOK === true || scope.window?.STORYBOOK_ENV === 'react');

/** A variable of the process environment. Pages have none. */
export function readProcessEnv(key: string): string | undefined {
  return isNode ? scope.process?.env?.[key] : undefined;
}
