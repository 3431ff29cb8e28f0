/*
 * Builds a logger that sends its entries, with level and window key, over the bridge, and shapes a
 * rejection into one error entry. Without a window key nothing is sent.
 */
import { Channel } from '@corvantile/framework/bridge/channels';
import { createLogger, type Logger } from '@corvantile/framework/log-levels';
import { neverThrowing, type PageRuntime } from '@corvantile/platform-page/page-runtime.types';

export function createPageLogger(runtime: PageRuntime, windowKey: string | null): Logger {
  return createLogger((level) =>
    neverThrowing((...args) => {
      try {
        if (windowKey) runtime.send(Channel.PageLog, windowKey, level, ...args);
      } catch {
        // The bridge script logs through this too, from its own world.
      }
    }),
  );
}

export function logRejection(logger: Logger, reason: unknown): void {
  // The empty object lets a null or undefined reason be taken apart without throwing.
  const { stack, message } = (reason ?? {}) as Partial<Error>;
  logger.error('renderer-unhandled-rejection', {
    reason: reason ? stack || message || String(reason) : reason,
  });
}
