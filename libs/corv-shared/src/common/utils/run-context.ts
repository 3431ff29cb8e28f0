/** The globals that tell where this code runs. None of them exists everywhere. */
interface Scope {
  process?: { versions?: Record<string, string | undefined>; env?: Record<string, string | undefined> };
  window?: { IS_STORYBOOK?: unknown; STORYBOOK_ENV?: unknown };
  importScripts?: unknown;
}

const scope = globalThis as Scope;

/** The main process or one of its script processes. */
export const isNode = Boolean(scope.process?.versions?.node);

/** The main process of the desktop app. */
export const isElectron = isNode && Boolean(scope.process?.versions?.desktopShell);

/** A page or a page's worker. */
export const isBrowser = !isNode;

export const isWorker = isBrowser && !scope.window && typeof scope.importScripts === 'function';

/** A page inside the component workbench. */
export const isStorybook =
  isBrowser && (scope.window?.IS_STORYBOOK === true || scope.window?.STORYBOOK_ENV === 'react');

/** A variable of the process environment. Pages have none. */
export function readProcessEnv(key: string): string | undefined {
  return isNode ? scope.process?.env?.[key] : undefined;
}
