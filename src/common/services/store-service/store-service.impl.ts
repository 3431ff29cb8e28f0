import { join } from 'node:path';
import type { Clock } from '@corvantile/framework/time/clock';
import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import { StoredRecord } from '../../core/files/stored-record';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import { BaseStore } from './base-store';
import { APPLICATION_INITIALIZED } from './store-keys';

const logger = getLogger(LoggingCategory.StoreServiceImpl);

/** The local store: window placement, first-launch and consent flags, unsent analytics events. */
export class StoreServiceImpl extends BaseStore {
  constructor({ app }: Pick<Runtime, 'app'>, clock: Clock) {
    super(
      new StoredRecord({
        path: join(app.paths.userData, 'settings'),
        clock,
        onWriteFailed: (error) => logger.error("can't flush settings", error),
      }),
    );
  }

  override async init(): Promise<void> {
    try {
      await super.init();
    } catch (error) {
      logger.error("Couldn't init StorageService:", error);
      // Whatever is wrong with the file, an earlier launch has left it.
      this.touch(APPLICATION_INITIALIZED, true);
    }
  }
}
