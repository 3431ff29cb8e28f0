import type { Logger } from '@corvantile/framework/log-levels';
import type { Clock } from '@corvantile/framework/time/clock';
import type { App } from '@corvantile/platform/runtime/app.types';
import type { System } from '@corvantile/platform/system/system.types';

/** What there is before any service exists. */
export interface SupervisionContext {
  readonly app: Pick<App, 'version' | 'isPackaged' | 'appFolder' | 'paths' | 'argv'>;
  readonly system: System;
  readonly clock: Clock;
  /** The bootstrap logger. */
  readonly log: Logger;
}

export const LOG_PREFIX = `[bootstrap] (${process.pid})`;
