/*
 * Keeps a store whose file content is encrypted and written as base64 text. Reading and writing
 * come from BaseStore; this class supplies the codec and decides which failures at the start are
 * fatal. Missing encryption stops init, while an unreadable file is only logged and reported.
 */
import { join } from 'node:path';
import type { Clock } from '@corvantile/framework/time/clock';
import type { Encryption } from '@corvantile/platform/runtime/desktop.types';
import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import { captureSentry } from '../../core/error-reports/error-reports';
import { StoredRecord } from '../../core/files/stored-record';
import { SECURE_STORE_FILE } from '../../core/files/user-data-files';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import { bytesToBase64 } from '../../utils/encoding';
import { BaseStore } from './base-store';

const logger = getLogger(LoggingCategory.SecureStoreServiceImpl);
const NO_ENCRYPTION = 'Encryption is not available on this system';
const INIT_FAILED = "couldn't init SecureStoreService:";

/** The store of the sign-in credentials, which only the same user on the same machine can read. */
export class SecureStoreServiceImpl extends BaseStore {
  readonly #encryption: Encryption;

  constructor({ app, encryption }: Pick<Runtime, 'app' | 'encryption'>, clock: Clock) {
    super(
      new StoredRecord({
        path: join(app.paths.userData, SECURE_STORE_FILE),
        clock,
        codec: {
          // Encryption gives bytes but the record stores text, hence base64. decode undoes the two
          // steps in reverse order.
          encode: (json) => bytesToBase64(encryption.encrypt(json)),
          decode: (content) => encryption.decrypt(Buffer.from(content, 'base64')),
        },
        onWriteFailed: (error) => logger.error("can't flush settings", error),
      }),
    );
    // Fields can be set only after super returns, which is why the codec above uses the parameter.
    this.#encryption = encryption;
  }

  /** Fails without encryption, and the start with it: credentials are never kept in the clear. */
  override async init(): Promise<void> {
    // Checked before loading, outside the try block, so that this error reaches the caller instead
    // of being swallowed below.
    if (!this.#encryption.isAvailable()) {
      captureSentry(NO_ENCRYPTION);
      throw new Error(NO_ENCRYPTION);
    }
    try {
      await super.init();
    } catch (error) {
      // Not thrown again: the app starts with an empty store.
      logger.error(INIT_FAILED, error);
      captureSentry(INIT_FAILED, error);
    }
  }
}
