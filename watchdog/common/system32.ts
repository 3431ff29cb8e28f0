import { win32 } from 'node:path';

/** A tool of Windows itself, which some PCs have lost from their search path. */
export const system32 = (tool: string): string =>
  win32.join(process.env.SystemRoot ?? 'C:\\Windows', 'System32', tool);
