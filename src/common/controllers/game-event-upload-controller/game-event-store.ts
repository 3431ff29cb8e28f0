import { mkdirSync } from 'node:fs';
import { dirname } from 'node:path';
import { setImmediate } from 'node:timers/promises';
import type { GameDataEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import { dispose } from '@corvantile/framework/disposable';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import { errorText } from './error-text';
import { decodePayload, GameEventsDatabase } from './game-events-database';

export const MAX_ROWS = 10_000;

/** Few enough to be deleted in a millisecond or two. */
const PRUNE_STEP_ROWS = 200;

const logger = getLogger(LoggingCategory.GameEventUploadController);

export interface PendingEvent extends GameDataEvent {
  rowId: number;
}

/** Where events wait for their upload. Without a working database it keeps nothing, and uploads go on regardless. */
export class GameEventStore implements Disposable {
  #db: GameEventsDatabase | undefined;

  constructor(path: string) {
    logger.info(`Init game event DB ${path}`);
    this.#db = attempt('failed to init GameDataEvents DB: ', () => {
      mkdirSync(dirname(path), { recursive: true });
      return new GameEventsDatabase(path);
    });
    if (!this.#db) return;
    logger.info(`GameDataEvents DB ready at ${path}`);
    attempt('failed to reclaim GameDataEvents DB: ', () => this.#reclaim());
  }

  get isReady(): boolean {
    return this.#db !== undefined;
  }

  /** Answers the new rows' ids; none when the events could not be stored. */
  save(events: readonly GameDataEvent[]): number[] {
    return attempt('failed to save GameDataEvent: ', () => this.#db?.insert(events)) ?? [];
  }

  /** Oldest first. A damaged payload reads as null rather than holding back its batch. */
  pendingAfter(rowId: number, limit: number): PendingEvent[] {
    return (this.#db?.pendingAfter(rowId, limit) ?? []).map((row) => {
      try {
        return { ...row, payload: decodePayload(row.payload) };
      } catch (error) {
        logger.warn(`failed to parse stored payload: ${errorText(error)}`);
        return { ...row, payload: null };
      }
    });
  }

  markUploaded(rowIds: readonly number[]): void {
    if (rowIds.length > 0) attempt('failed to set status: ', () => this.#db?.markUploaded(rowIds));
  }

  /** Drops all but the newest `MAX_ROWS` rows, uploaded or not, in steps that leave the event loop free. */
  async prune(): Promise<void> {
    try {
      const last = this.#db?.lastRowBeyond(MAX_ROWS);
      if (last === undefined) return;
      while (this.#db?.deleteUpTo(last, PRUNE_STEP_ROWS) === PRUNE_STEP_ROWS) await setImmediate();
    } catch (error) {
      logger.error(`failed to prune GameDataEvents: ${errorText(error)}`);
    }
  }

  [Symbol.dispose](): void {
    dispose(this.#db);
    this.#db = undefined;
  }

  /** In one go and before anything else, because it renumbers the rows. Happens once in the life of a file. */
  #reclaim(): void {
    if (!this.#db || this.#db.hasFullAutoVacuum()) return;
    const last = this.#db.lastRowBeyond(MAX_ROWS);
    if (last !== undefined) this.#db.deleteUpTo(last, Number.MAX_SAFE_INTEGER);
    this.#db.vacuum();
    logger.info('GameDataEvents DB migrated to FULL auto-vacuum and reclaimed');
  }
}

function attempt<T>(failure: string, action: () => T): T | undefined {
  try {
    return action();
  } catch (error) {
    logger.error(failure + errorText(error));
    return undefined;
  }
}
