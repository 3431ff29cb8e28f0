/*
 * Builds one newline-ended log line from the time, the level's tag and the arguments, parted by
 * spaces. An argument that fails to serialise costs the line all its arguments, but its time and
 * level stay.
 */
import type { LogLevel } from '@corvantile/framework/log-levels';

const LEVEL_TAG: Record<LogLevel, string> = {
  silly: '[SILLY]',
  verbose: '[VERBOSE]',
  debug: '[DEBUG]',
  info: '[INFO]',
  warn: '[WARN]',
  error: '[ERROR]',
};

let stampedAt = 0;
let stamp = '';

// Lines come in bursts, and the ISO text is the dearest part of a short one.
function timeStamp(): string {
  const now = Date.now();
  if (now !== stampedAt) {
    stampedAt = now;
    stamp = new Date(now).toISOString();
  }
  return stamp;
}

function formatArgument(value: unknown): string {
  if (typeof value === 'string') return value;
  // `||` and not `??`, so that an empty stack also falls back to name and message.
  if (value instanceof Error) return value.stack || `${value.name}: ${value.message}`;
  // `JSON.stringify` gives undefined for undefined, a function or a symbol, which then adds only
  // its space.
  return JSON.stringify(value) ?? '';
}

export function defaultFormatLine(level: LogLevel, args: readonly unknown[]): string {
  const head = `${timeStamp()} ${LEVEL_TAG[level]}`;
  try {
    let line = head;
    for (const value of args) line += ` ${formatArgument(value)}`;
    return `${line}\n`;
  } catch {
    return `${head} unable stringify the message\n`;
  }
}
