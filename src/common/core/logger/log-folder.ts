import { createLogger, LEVEL_NO, type Logger, type LogLevel } from '@corvantile/framework/log-levels';
import { defaultFormatLine } from './format-line';
import { LogFile, type LogFileOptions } from './log-file';

/** All log files of the process, so that a quit can complete them. */
export class LogFolder {
  readonly #files = new Map<string, LogFile>();

  constructor(readonly path: string) {}

  /** A name that is already open gives that file, whatever the options. */
  open(options: LogFileOptions): LogFile {
    const file = this.#files.get(options.baseName) ?? new LogFile(this.path, options);
    this.#files.set(options.baseName, file);
    return file;
  }

  /** A logger with a file to itself, outside the categories. */
  createFileLogger({ level: minimum, ...options }: LogFileOptions & { level: LogLevel }): Logger {
    const file = this.open(options);
    return createLogger((level) => (...args) => {
      if (LEVEL_NO[level] >= LEVEL_NO[minimum]) file.write(defaultFormatLine(level, args));
    });
  }

  async flushAllLoggers(): Promise<void> {
    await Promise.all([...this.#files.values()].map((file) => file.flush()));
  }

  async closeAllLoggers(): Promise<void> {
    await Promise.all([...this.#files.values()].map((file) => file.close()));
  }
}
