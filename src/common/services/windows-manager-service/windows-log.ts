import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';

export const logger = getLogger(LoggingCategory.WindowsManagerServiceImpl);

/** A window that misbehaves is no reason to fail the caller, who may be starting a match. */
export function attempt<Result>(failureText: string, action: () => Result): Result | undefined {
  try {
    return action();
  } catch (error) {
    logger.error(failureText, error);
    return undefined;
  }
}
