import { createHash, randomUUID } from 'node:crypto';
import { parseJson } from '@corvantile/framework/text/json';
import { getLogger } from '../core/logger/logger';
import { LoggingCategory } from '../core/logger/logging-category';

const logger = getLogger(LoggingCategory.Encoding);

/** Null instead of a failure, which is logged without any of the text. */
export function jsonParseSafe<Value = unknown>(text: string | null | undefined): Value | null {
  if (!text) return null;
  try {
    return parseJson(text) as Value;
  } catch (error) {
    logger.error('Unable to parse JSON: ', error);
    return null;
  }
}

export function toSha256(text: string): Uint8Array {
  return createHash('sha256').update(text).digest();
}

export function toBase64Url(value: string | Uint8Array): string {
  return Buffer.from(value).toString('base64url');
}

export function fromBase64Url(text: string): string {
  return Buffer.from(text, 'base64url').toString();
}

export function getRandomStr64(): string {
  return `${randomUUID()}-${randomUUID()}`.slice(0, 64);
}

export function bytesToBase64(bytes: Uint8Array): string {
  return Buffer.from(bytes).toString('base64');
}

/** Fails on a text that is not base64, which `Buffer` would pass over in silence. */
export function base64ToArrayBuffer(text: string): ArrayBuffer {
  return Uint8Array.from(atob(text), (unit) => unit.charCodeAt(0)).buffer;
}
