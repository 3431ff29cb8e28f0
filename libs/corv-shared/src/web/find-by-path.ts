import { isDef } from '../common/types/lang';
import { Logger } from '../common/utils/logger';

type Key = string | number;

/** The value at the end of a path of keys. A missing last key is ordinary; a gap on the way is logged. */
export function findByPath<T>(record: unknown, path: Key | readonly Key[], fallback: T): T {
  if (!isDef(record)) return fallback;
  const keys = typeof path === 'object' ? path : [path];
  let value: unknown = record;
  for (const key of keys) {
    if (!isDef(value)) {
      Logger.error('Unable to get object prop by path - obj: ', record, ` path: ${keys.join(',')}`);
      return fallback;
    }
    value = Object.hasOwn(value, key) ? (value as Record<Key, unknown>)[key] : undefined;
  }
  return (value ?? fallback) as T;
}
