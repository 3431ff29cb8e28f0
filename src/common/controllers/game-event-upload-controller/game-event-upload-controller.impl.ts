import { join } from 'node:path';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameDataEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Clock } from '@corvantile/framework/time/clock';
import { ALL_DAY, Restraint } from '@corvantile/framework/time/try-again';
import { TimeoutError } from '@corvantile/framework/time/waits';
import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import { GAME_EVENTS_DB_FILE } from '../../core/files/user-data-files';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { AccountService } from '../../services/account-service/account-service.types';
import type { AuthService } from '../../services/auth-service/auth-service.types';
import type { EnvService } from '../../services/env-service/env-service.types';
import { assertSuccess, fetchText } from '../../utils/http';
import { errorText } from './error-text';
import { GameEventStore } from './game-event-store';
import type { GameEventUploadController } from './game-event-upload-controller.types';

export const FLUSH_INTERVAL_MS = 15_000;
export const BATCH_SIZE = 100;

/** Shorter than the flush interval, so that an upload that hangs is over before the next flush is due. */
export const UPLOAD_LIMIT_MS = 10_000;
/** The limit doubles up to this with every upload that overruns it: on a slow line none would ever get through. */
const LONGEST_UPLOAD_LIMIT_MS = 320_000;

/**
 * An event is stored and sent at once, but those that follow it this closely share one write and one request:
 * with one of each per event, a busy fight would cost the game a good part of a core. Shorter than the pause
 * between two readings of the screen, so that those never wait.
 */
export const BURST_WINDOW_MS = 400;

/** Beside that of a flush, which later sends what comes meanwhile. A server that hangs would get ever more. */
const MAX_OPEN_UPLOADS = 4;

const logger = getLogger(LoggingCategory.GameEventUploadController);

type Credentials = Pick<AuthService, 'getCurrentAuthCredentials'>;
type Account = Pick<AccountService, 'getData'>;

export class GameEventUploadControllerImpl implements GameEventUploadController, Disposable {
  readonly #auth: Credentials;
  readonly #account: Account;
  readonly #clock: Clock;
  readonly #address: string;
  readonly #store: GameEventStore;
  readonly #uploads: Restraint;
  readonly #owned = new DisposableStack();
  /** Rows whose first upload is under way; a flush leaves them alone. */
  readonly #inFlight = new Set<number>();
  readonly #arrived: GameDataEvent[] = [];
  #burstWindow: Disposable | undefined;
  #openUploads = 0;
  #isFlushing = false;
  #limitMs = UPLOAD_LIMIT_MS;

  constructor(
    bus: BaseEventBus,
    auth: Credentials,
    account: Account,
    env: EnvService,
    { app }: Runtime,
    clock: Clock,
  ) {
    logger.info('Init game event uploader');
    this.#auth = auth;
    this.#account = account;
    this.#clock = clock;
    this.#uploads = new Restraint(clock, ALL_DAY);
    this.#address = env.getConfig().gameEventsUploadAPI;
    this.#store = this.#owned.use(new GameEventStore(join(app.paths.userData, GAME_EVENTS_DB_FILE)));
    this.#owned.use(
      bus.addEventListener(DesktopEventBusKeys.GAME_DATA_EVENT, (event) => this.receive(event)),
    );
    this.#owned.use(bus.addEventListener(CommonEventBusKeys.SIGN_OUT, () => this.#store.disownPending()));
    this.#owned.use(clock.every(FLUSH_INTERVAL_MS, () => this.#uploads.isTooSoon || this.flush()));
    void this.flush();
  }

  receive(event: GameDataEvent): void {
    if (!this.#address) return;
    this.#arrived.push(event);
    if (!this.#burstWindow || this.#arrived.length === BATCH_SIZE) this.#takeArrived();
  }

  /** Null until a page has told who is signed in. Until then, events that are noted as one user's wait. */
  get #user(): string | null {
    return this.#account.getData()?.uid ?? null;
  }

  async flush(): Promise<void> {
    if (!this.#address || !this.#store.isReady || this.#isFlushing) return;
    this.#isFlushing = true;
    try {
      await this.#store.prune();
      if (this.#store.pendingAfter(0, 1, this.#user).length === 0) return;
      const token = await this.#auth.getCurrentAuthCredentials();
      if (token) await this.#uploadPending(token);
    } catch (error) {
      logger.error(`flush failed: ${errorText(error)}`);
    } finally {
      this.#isFlushing = false;
    }
  }

  [Symbol.dispose](): void {
    dispose(this.#burstWindow);
    if (this.#arrived.length > 0) this.#store.save(this.#arrived.splice(0), this.#user);
    this.#owned.dispose();
  }

  #takeArrived(): void {
    dispose(this.#burstWindow);
    this.#burstWindow = undefined;
    if (this.#arrived.length === 0) return;
    this.#burstWindow = this.#clock.after(BURST_WINDOW_MS, () => this.#takeArrived());
    void this.#storeAndUpload(this.#arrived.splice(0));
  }

  async #storeAndUpload(events: GameDataEvent[]): Promise<void> {
    const rowIds = this.#store.save(events, this.#user);
    if (this.#openUploads === MAX_OPEN_UPLOADS) return;
    this.#openUploads++;
    for (const rowId of rowIds) this.#inFlight.add(rowId);
    try {
      const token = await this.#auth.getCurrentAuthCredentials();
      if (token && (await this.#upload(events, token))) this.#store.markUploaded(rowIds);
    } finally {
      this.#openUploads--;
      for (const rowId of rowIds) this.#inFlight.delete(rowId);
    }
  }

  async #uploadPending(token: string): Promise<void> {
    const user = this.#user;
    let lastRowId = 0;
    for (;;) {
      const batch = this.#store
        .pendingAfter(lastRowId, BATCH_SIZE, user)
        .filter(({ rowId }) => !this.#inFlight.has(rowId));
      if (batch.length === 0 || !(await this.#upload(batch, token))) return;
      const rowIds = batch.map(({ rowId }) => rowId);
      this.#store.markUploaded(rowIds);
      if (batch.length < BATCH_SIZE) return;
      lastRowId = Math.max(...rowIds);
    }
  }

  /** Tells whether the endpoint accepted the batch. */
  async #upload(batch: readonly GameDataEvent[], token: string): Promise<boolean> {
    const sentAt = this.#clock.now();
    const events = batch.map(({ uuid, game, type, timestamp, payload = null }) => {
      return { uuid, game, type, timestamp, sentAt, payload };
    });
    const limitMs = this.#limitMs;
    try {
      const answer = await fetchText(this.#clock, limitMs, this.#address, {
        method: 'POST',
        // Following a redirect can drop the body, and its answer would pass for a receipt.
        redirect: 'manual',
        headers: { 'Content-Type': 'application/json', Authorization: token },
        body: JSON.stringify({ events }),
      });
      assertSuccess(answer);
      this.#uploads.succeeded();
      const isFullAndQuick = batch.length === BATCH_SIZE && this.#clock.now() - sentAt < UPLOAD_LIMIT_MS;
      if (isFullAndQuick) this.#limitMs = UPLOAD_LIMIT_MS;
      return true;
    } catch (error) {
      this.#uploads.failed();
      if (error instanceof TimeoutError) this.#limitMs = Math.min(2 * limitMs, LONGEST_UPLOAD_LIMIT_MS);
      logger.warn(`upload failed (${events.length} items), will retry: ${errorText(error)}`);
      return false;
    }
  }
}
