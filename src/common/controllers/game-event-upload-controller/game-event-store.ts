import { mkdirSync, renameSync, rmSync } from 'node:fs';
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

/**
 * Where events wait for their upload. A damaged database is put aside for a new one. Without a working one it
 * keeps nothing, and uploads go on regardless.
 */
export class GameEventStore implements Disposable {
  readonly #path: string;
  #db: GameEventsDatabase | undefined;
  #isReplaced = false;

  constructor(path: string) {
    this.#path = path;
    logger.info(`Init game event DB ${path}`);
    this.#open();
    if (!this.#db) return;
    logger.info(`GameDataEvents DB ready at ${path}`);
    this.#attempt('failed to reclaim GameDataEvents DB: ', () => this.#reclaim());
  }

  get isReady(): boolean {
    return this.#db !== undefined;
  }

  /** Answers the new rows' ids; none when the events could not be stored. */
  save(events: readonly GameDataEvent[], user: string | null): number[] {
    return this.#attempt('failed to save GameDataEvent: ', () => this.#db?.insert(events, user)) ?? [];
  }

  /** Oldest first. A damaged payload reads as null rather than holding back its batch. */
  pendingAfter(rowId: number, limit: number, user: string | null): PendingEvent[] {
    const rows = this.#attempt('failed to read GameDataEvents: ', () =>
      this.#db?.pendingAfter(rowId, limit, user),
    );
    return (rows ?? []).map((row) => {
      try {
        return { ...row, payload: decodePayload(row.payload) };
      } catch (error) {
        logger.warn(`failed to parse stored payload: ${errorText(error)}`);
        return { ...row, payload: null };
      }
    });
  }

  /** Call it when the user signs out: pending events that have no user's name must not go to the next one. */
  disownPending(): void {
    this.#attempt('failed to disown GameDataEvents: ', () => this.#db?.disownPending());
  }

  markUploaded(rowIds: readonly number[]): void {
    if (rowIds.length > 0) this.#attempt('failed to set status: ', () => this.#db?.markUploaded(rowIds));
  }

  /** Drops all but the newest `MAX_ROWS` rows, uploaded or not, in steps that leave the event loop free. */
  async prune(): Promise<void> {
    try {
      const last = this.#db?.lastRowBeyond(MAX_ROWS);
      if (last === undefined) return;
      while (this.#db?.deleteUpTo(last, PRUNE_STEP_ROWS) === PRUNE_STEP_ROWS) await setImmediate();
    } catch (error) {
      this.#failed('failed to prune GameDataEvents: ', error);
    }
  }

  [Symbol.dispose](): void {
    dispose(this.#db);
    this.#db = undefined;
  }

  #open(): void {
    this.#attempt('failed to init GameDataEvents DB: ', () => {
      mkdirSync(dirname(this.#path), { recursive: true });
      this.#db = new GameEventsDatabase(this.#path);
    });
  }

  /** In one go and before anything else, because it renumbers the rows. Happens once in the life of a file. */
  #reclaim(): void {
    if (!this.#db || this.#db.hasFullAutoVacuum()) return;
    const last = this.#db.lastRowBeyond(MAX_ROWS);
    if (last !== undefined) this.#db.deleteUpTo(last, Number.MAX_SAFE_INTEGER);
    this.#db.vacuum();
    logger.info('GameDataEvents DB migrated to FULL auto-vacuum and reclaimed');
  }

  #attempt<T>(failure: string, action: () => T): T | undefined {
    try {
      return action();
    } catch (error) {
      return this.#failed(failure, error);
    }
  }

  #failed(failure: string, error: unknown): undefined {
    logger.error(failure + errorText(error));
    if (isDamage(error) && !this.#isReplaced) this.#replace();
  }

  #replace(): void {
    this.#isReplaced = true;
    this[Symbol.dispose]();
    try {
      renameSync(this.#path, `${this.#path}.unreadable`);
      // The old file's log would be read into the new one.
      for (const suffix of ['-wal', '-shm']) rmSync(this.#path + suffix, { force: true });
    } catch (error) {
      return logger.error(`failed to replace GameDataEvents DB: ${errorText(error)}`);
    }
    this.#open();
  }
}

/** How SQLite reports a damaged file. Its head may also name a format that SQLite doesn't know, or forbid to write. */
const DAMAGE_CODES = { ERROR: 1, READONLY: 8, CORRUPT: 11, NOTADB: 26 };

function isDamage(error: unknown): boolean {
  const code = Number((error as { errcode?: number }).errcode) & 0xff;
  return Object.values(DAMAGE_CODES).includes(code);
}
