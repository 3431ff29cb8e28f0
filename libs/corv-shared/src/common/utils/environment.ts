import { isDef, isRecord, type Nullable, toText } from '../types/lang';
import { getPageGlobal } from './dom';
import { type EnumValue, validateStrEnumValue } from './enums';
import { processInt } from './processing';
import { readProcessEnv } from './run-context';

type EnvValue = Nullable<string | number | boolean>;

/** In a page an empty entry counts as absent; an empty process variable is present. */
export function getUniversalEnv(key: string): EnvValue {
  return getPageGlobal<Record<string, EnvValue>>('__APP_ENV__')?.[key] || readProcessEnv(key);
}

export function getEnv(key: string, fallback: string): string;
export function getEnv(key: string, fallback?: string): string | undefined;
export function getEnv(key: string, fallback?: string): string | undefined {
  const value = getUniversalEnv(key);
  return value ? String(value) : fallback;
}

/** As `getEnv`, but under `CORV_OPS_USE_MUST_HAVE_ENV_RULE` a missing value fails, whatever the fallback. */
export function mustGetEnv(key: string, fallback: string): string {
  if (!getBoolEnv('CORV_OPS_USE_MUST_HAVE_ENV_RULE', false)) return getEnv(key, fallback);
  const value = getEnv(key);
  if (!value) throw new Error(`Unable to find env var ${key}`);
  return value;
}

export function getBoolEnv(key: string, fallback: boolean): boolean {
  return processBoolEnv(getUniversalEnv(key), fallback);
}

/** True for "true" and for every number but zero. */
export function processBoolEnv(value: EnvValue, fallback: boolean): boolean {
  return isDef(value) ? value === 'true' || Boolean(Number(value)) : fallback;
}

export function getIntEnv(key: string, fallback: number): number {
  return processIntEnv(getUniversalEnv(key), fallback);
}

export function processIntEnv(value: EnvValue, fallback: number): number {
  return processInt(value) ?? fallback;
}

export function getStrEnumEnv<E extends Readonly<Record<string, string>>>(
  table: E,
  key: string,
  fallback: EnumValue<E>,
): EnumValue<E> {
  return validateStrEnumValue(table, getUniversalEnv(key)) ?? fallback;
}

/** The plain values of a configuration as texts, in the form that a page's `__APP_ENV__` has. */
// @unused
export function serializeAppConfig(config: object, override?: Nullable<object>): Record<string, unknown> {
  const plain = Object.entries(config).filter(
    ([, value]) => isDef(value) && !isRecord(value) && typeof value !== 'function',
  );
  return { ...Object.fromEntries(plain.map(([key, value]) => [key, toText(value)])), ...override };
}

/** False when the configuration switches one of the keys off. A key that it doesn't know is allowed. */
// @unused
export function doesntHaveDisallowedEnvVars(
  keys: Nullable<readonly Nullable<string>[]>,
  config: Readonly<Record<string, unknown>>,
): boolean {
  return !keys?.some((key) => key && config[key] === false);
}
