import type { LogsBridge } from '@corvantile/corv-shared/desktop/bridge/logs-bridge';

/** The logs archive and the system report. Pages may call all of it. */
export type LogsService = LogsBridge;
