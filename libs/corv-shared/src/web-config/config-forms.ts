import { isDef } from '../common/types/lang';
import { getBoolEnv, getEnv, mustGetEnv } from '../common/utils/environment';
import { readProcessEnv } from '../common/utils/run-context';

/** What a page's build fixes into it. A process reads the same keys from its environment. */
declare const __BUILD_ENV__: Readonly<Record<string, string>> | undefined;

const BUILD_PREFIX = 'VITE_';

export function readBuildEnv(key: string): string | undefined {
  return typeof __BUILD_ENV__ === 'undefined' ? readProcessEnv(key) : __BUILD_ENV__[key];
}

export const built = (key: string) => readBuildEnv(BUILD_PREFIX + key);

// The ways in which a constant comes from the build, else from the running environment, else from its default.

/** The build decides whenever it has the key, for on and for off. */
export function decidedFlag(key: string, fallback: boolean, runtimeKey = key): boolean {
  const value = built(key);
  return isDef(value) ? value === 'true' : getBoolEnv(runtimeKey, fallback);
}

/** The build can only switch it on, with "true". */
export const flag = (key: string, fallback: boolean) => built(key) === 'true' || getBoolEnv(key, fallback);

/** Any text of the build is the value, and so counts as on: "false" too. */
export const looseFlag = (key: string, fallback: boolean) => built(key) || getBoolEnv(key, fallback);

export const text = (key: string, fallback: string) => built(key) || getEnv(key, fallback);

export const requiredText = (key: string, fallback: string) => built(key) || mustGetEnv(key, fallback);

/** Constants of one form, from their defaults and in their order. Each is read under its own name. */
export function rows<Default, Value, Name extends string>(
  form: (key: string, fallback: Default) => Value,
  defaults: Readonly<Record<Name, NoInfer<Default>>>,
): Record<Name, Value> {
  const entries = Object.entries<Default>(defaults).map(([name, fallback]) => [name, form(name, fallback)]);
  return Object.fromEntries(entries) as Record<Name, Value>;
}
