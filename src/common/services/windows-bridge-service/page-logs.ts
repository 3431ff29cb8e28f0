/*
 * Keeps one logger per window key and passes a page's lines to it, once the key and the level have
 * proved usable.
 */
import { LEVEL_NO, type Logger, type LogLevel } from '@corvantile/framework/log-levels';
import { CategoryProvider, getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';

const loggers = new Map<string, Logger>();

/** Writes to the file named after the window; for a window without a key, to the common log. */
export function windowLogger(windowKey: string | null): Logger {
  if (!windowKey) return getLogger(LoggingCategory.WindowsBridgeService);
  const logger = loggers.get(windowKey) ?? CategoryProvider.createProvider(windowKey).getLogger();
  loggers.set(windowKey, logger);
  return logger;
}

export function writePageLog(windowKey: unknown, level: unknown, args: unknown[]): void {
  // The level becomes a method name below, so an inherited name such as "toString" must not pass;
  // hasOwn accepts just the table's own levels.
  if (typeof windowKey !== 'string' || typeof level !== 'string' || !Object.hasOwn(LEVEL_NO, level)) return;
  const logger = windowLogger(windowKey);
  try {
    logger[level as LogLevel](...args);
  } catch {
    logger.error('Unable to restore log arguments for error');
  }
}
