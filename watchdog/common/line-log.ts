import { appendFileSync } from 'node:fs';
import { ignoringFailure } from './failures';

export type Log = (...parts: unknown[]) => void;

/** Writes synchronously, so that the last line before an exit or a kill is in the file. */
export function createLineLog(file: string, script: string): Log {
  return (...parts) => {
    const message = parts.map(String).join(' ');
    const line = `${new Date().toISOString()} [${script}] (${process.pid}) ${message}\n`;
    ignoringFailure(() => appendFileSync(file, line));
  };
}
