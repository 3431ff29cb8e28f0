import { IPC_IGNORE } from '@corvantile/framework/bridge/markers';
import {
  createLogger,
  isLogLevel,
  LEVEL_NO,
  type Logger,
  type LogLevel,
} from '@corvantile/framework/log-levels';
import { toSafeFileName } from '@corvantile/framework/text/safe-file-name';
import { defaultFormatLine } from './format-line';

export const MiB = 1024 * 1024;

export interface CategoryConfig {
  archiveAboveSize: number;
  maxArchiveFiles: number;
}

export interface LineWriter {
  write(line: string): void;
}

export type OpenLog = (baseName: string, config: CategoryConfig) => LineWriter;

const DEFAULT_LOGGER_CONFIG: CategoryConfig = { archiveAboveSize: 2 * MiB, maxArchiveFiles: 20 };
const LARGE_LOG = { archiveAboveSize: 10 * MiB };

// Until the start has set the output, loggers can be made but write nothing.
let output: { minimum: number; open?: OpenLog } = { minimum: Infinity };

/** Sets where all categories write and from which level on. */
export function startCategoryLogs(level: string, open: OpenLog): void {
  if (!isLogLevel(level)) throw new Error(`unknown log level ${level}`);
  output = { minimum: LEVEL_NO[level.toLowerCase() as LogLevel], open };
}

/** For callers whose arguments are dear to make. */
function isLogLevelEnabled(level: LogLevel): boolean {
  return LEVEL_NO[level] >= output.minimum;
}

/** One log file, shared by any number of named loggers. */
export class CategoryProvider {
  static readonly #providers = new Map<string, CategoryProvider>();

  readonly #category: string;
  readonly #config: CategoryConfig;
  #opened: { under: typeof output; writer: LineWriter | undefined } | undefined;

  private constructor(category: string, config: CategoryConfig) {
    this.#category = category;
    this.#config = config;
  }

  /** Names that would lead to the same file share a provider; the first call's spelling and limits hold. */
  static createProvider(category: string, config?: Partial<CategoryConfig>): CategoryProvider {
    const fileName = toSafeFileName(category);
    const id = fileName.toLowerCase();
    const provider =
      this.#providers.get(id) ?? new CategoryProvider(fileName, { ...DEFAULT_LOGGER_CONFIG, ...config });
    this.#providers.set(id, provider);
    return provider;
  }

  getLogger(name = this.#category): Logger {
    const prefix = `[${name}] ›`;
    return IPC_IGNORE(
      createLogger((level) => (...args) => {
        if (isLogLevelEnabled(level)) this.#writer()?.write(defaultFormatLine(level, [prefix, ...args]));
      }),
    );
  }

  #writer(): LineWriter | undefined {
    if (this.#opened?.under !== output) {
      this.#opened = { under: output, writer: output.open?.(this.#category, this.#config) };
      this.getLogger().info('====== APP STARTED ======');
    }
    return this.#opened.writer;
  }
}

/** Writes to `common.log`. */
export function getLogger(name?: string): Logger {
  return CategoryProvider.createProvider('common', LARGE_LOG).getLogger(name);
}

/** Writes to the file named after the game. */
export function getNGFLogger(game: string, name?: string): Logger {
  return CategoryProvider.createProvider(game, LARGE_LOG).getLogger(name);
}
