/**
 * Names the log levels, ranks them by number and builds a logger with one function per level.
 */
export const LogLevels = {
  Error: 'error',
  Warn: 'warn',
  Info: 'info',
  Verbose: 'verbose',
  Debug: 'debug',
  Silly: 'silly',
} as const;

export type LogLevel = (typeof LogLevels)[keyof typeof LogLevels];

/**
 * Higher is graver. Debug (10) outranks verbose (5), although it comes later in the list above.
 */
export const LEVEL_NO: Record<LogLevel, number> = {
  silly: 0,
  verbose: 5,
  debug: 10,
  info: 20,
  warn: 30,
  error: 40,
};

export type Logger = Record<LogLevel, (...args: unknown[]) => void>;

/** Without regard to case. */
export function isLogLevel(text: string): boolean {
  // Own keys only, so an inherited name doesn't pass.
  return Object.hasOwn(LEVEL_NO, text.toLowerCase());
}

/** Builds a logger from one function per level. */
export function createLogger(writerOf: (level: LogLevel) => Logger[LogLevel]): Logger {
  return Object.fromEntries(Object.values(LogLevels).map((level) => [level, writerOf(level)])) as Logger;
}
