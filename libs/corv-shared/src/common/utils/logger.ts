import { getPageGlobal } from './dom';

type Level = 'error' | 'info' | 'warn' | 'debug';
type LogCall = (message: unknown, ...params: unknown[]) => void;

const switches = {
  CORV_OPS_LOGGING_ENABLED: true,
  CORV_OPS_DEBUG_MODE_ENABLED: true,
  CORV_OPS_LOGGING_FORMAT: 'text',
};

/**
 * The console logger of shared code. In a page it also hands each entry to the window's log file.
 * Services of the main process use their category logger instead.
 */
export class Logger {
  static readonly error = logAt('error');
  static readonly info = logAt('info');
  static readonly warn = logAt('warn');
  static readonly debug = logAt('debug');

  readonly error = Logger.error;
  readonly info = Logger.info;
  readonly warn = Logger.warn;
  readonly debug = Logger.debug;

  /** Any format other than "text" writes each entry as one line of JSON. */
  static init(isEnabled: boolean, isDebugEnabled: boolean, format: string): void {
    switches.CORV_OPS_LOGGING_ENABLED = isEnabled;
    switches.CORV_OPS_DEBUG_MODE_ENABLED = isDebugEnabled;
    switches.CORV_OPS_LOGGING_FORMAT = format;
  }
}

function logAt(level: Level): LogCall {
  return (message, ...params) => {
    if (!switches.CORV_OPS_LOGGING_ENABLED) return;
    if (level === 'debug' && !switches.CORV_OPS_DEBUG_MODE_ENABLED) return;
    const isText = switches.CORV_OPS_LOGGING_FORMAT === 'text';
    succeeds(() =>
      console[level](...(isText ? [`${level}: `, message, ...params] : [toJson(level, message, params)])),
    );

    const pageLogger = getPageGlobal<Partial<Record<Level, LogCall>>>('__LOGGER__');
    if (!succeeds(() => pageLogger?.[level]?.(message, ...params))) {
      succeeds(() => pageLogger?.[level]?.('unable serialize error message'));
    }
  };
}

function toJson(severity: Level, message: unknown, params: unknown[]): string {
  try {
    return JSON.stringify({ severity, message, params });
  } catch {
    return JSON.stringify({ severity, message: 'Unable to stringify error message' });
  }
}

/** A log entry is never worth failing its caller. */
function succeeds(write: () => void): boolean {
  try {
    write();
    return true;
  } catch {
    return false;
  }
}
