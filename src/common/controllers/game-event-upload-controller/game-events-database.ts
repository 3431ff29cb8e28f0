import { DatabaseSync, type SQLOutputValue, type StatementSync } from 'node:sqlite';
import { deflateRawSync, inflateRawSync } from 'node:zlib';
import type { GameDataEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import { parseJson } from '@corvantile/framework/text/json';

export enum GameDataStatus {
  Pending = 1,
  Uploaded = 2,
}

const FULL_AUTO_VACUUM = 1;

const CREATE_TABLE = `CREATE TABLE IF NOT EXISTS GameDataEvents (
  UUID TEXT,
  game TEXT,
  type TEXT,
  timestamp TIMESTAMP,
  payload BLOB,
  status INTEGER DEFAULT ${GameDataStatus.Pending},
  created_at TIMESTAMP DEFAULT CURRENT_TIMESTAMP,
  user TEXT
)`;

export interface StoredEvent extends GameDataEvent {
  rowId: number;
  /** As it lies in the file; see {@link decodePayload}. */
  payload: SQLOutputValue;
}

/** The table has no index, so every statement here finds its rows by row id. */
export class GameEventsDatabase implements Disposable {
  readonly #db: DatabaseSync;
  readonly #statements = new Map<string, StatementSync>();

  constructor(path: string) {
    this.#db = new DatabaseSync(path);
    try {
      // First of all, since the next line writes at every opening. A flush to a disk that is being filled can take so
      // long that the watchdog takes the app for hung. What a power cut damages is replaced.
      this.#db.exec('PRAGMA synchronous = OFF');
      // Before anything else is written, as it only takes on an empty file.
      this.#db.exec('PRAGMA auto_vacuum = FULL');
      // With a write-ahead log an insert survives a kill.
      this.#db.exec('PRAGMA journal_mode = WAL');
      this.#db.exec(CREATE_TABLE);
      // Earlier versions did not note whose an event is.
      const columns = this.#db.prepare('PRAGMA table_info(GameDataEvents)').all();
      if (!columns.some(({ name }) => name === 'user'))
        this.#db.exec('ALTER TABLE GameDataEvents ADD COLUMN user TEXT');
    } catch (error) {
      this.#db.close();
      throw error;
    }
  }

  /** Stores the events as pending, in one write, and answers their row ids. Without a user they are anybody's. */
  insert(events: readonly GameDataEvent[], user: string | null): number[] {
    const insert = this.#prepared(
      'INSERT INTO GameDataEvents (UUID, game, type, timestamp, payload, status, user) VALUES (?, ?, ?, ?, ?, ?, ?)',
    );
    const rowIds: number[] = [];
    this.#db.exec('BEGIN');
    try {
      for (const { uuid, game, type, timestamp, payload } of events) {
        const stored = insert.run(
          uuid,
          game,
          type,
          timestamp,
          encodePayload(payload),
          GameDataStatus.Pending,
          user,
        );
        rowIds.push(Number(stored.lastInsertRowid));
      }
      this.#db.exec('COMMIT');
      return rowIds;
    } finally {
      if (this.#db.isTransaction) this.#db.exec('ROLLBACK');
    }
  }

  /** The user's oldest pending events that were stored after the given row. */
  pendingAfter(rowId: number, limit: number, user: string | null): StoredEvent[] {
    return this.#prepared(
      `SELECT rowid AS rowId, UUID AS uuid, game, type, timestamp, payload FROM GameDataEvents
       WHERE rowid > ? AND status = ? AND (user IS NULL OR user = ?) ORDER BY rowid LIMIT ?`,
    ).all(rowId, GameDataStatus.Pending, user, limit) as unknown as StoredEvent[];
  }

  /** Keeps the pending events that have no user from being anybody's. */
  disownPending(): void {
    this.#prepared(`UPDATE GameDataEvents SET user = '' WHERE status = ? AND user IS NULL`).run(
      GameDataStatus.Pending,
    );
  }

  markUploaded(rowIds: readonly number[]): void {
    this.#prepared(
      'UPDATE GameDataEvents SET status = ? WHERE rowid IN (SELECT value FROM json_each(?))',
    ).run(GameDataStatus.Uploaded, JSON.stringify(rowIds));
  }

  /** The id of the newest row that is not among the newest `keep`; none while all fit. */
  lastRowBeyond(keep: number): number | undefined {
    const row = this.#prepared(
      'SELECT rowid AS rowId FROM GameDataEvents ORDER BY rowid DESC LIMIT 1 OFFSET ?',
    ).get(keep);
    return row && Number(row.rowId);
  }

  /** Deletes at most `limit` of the oldest rows up to the given one and answers how many went. */
  deleteUpTo(rowId: number, limit: number): number {
    const { changes } = this.#prepared(
      `DELETE FROM GameDataEvents WHERE rowid IN
       (SELECT rowid FROM GameDataEvents WHERE rowid <= ? ORDER BY rowid LIMIT ?)`,
    ).run(rowId, limit);
    return Number(changes);
  }

  hasFullAutoVacuum(): boolean {
    return this.#db.prepare('PRAGMA auto_vacuum').get()?.auto_vacuum === FULL_AUTO_VACUUM;
  }

  /** Rewrites the whole file, which also puts full auto-vacuum into effect. May renumber rows. */
  vacuum(): void {
    this.#db.exec('VACUUM');
  }

  [Symbol.dispose](): void {
    this.#db.close();
  }

  #prepared(sql: string): StatementSync {
    let statement = this.#statements.get(sql);
    if (!statement) this.#statements.set(sql, (statement = this.#db.prepare(sql)));
    return statement;
  }
}

function encodePayload(payload: unknown): Buffer {
  // Payloads are small, and clearing the default 270 kB of tables and buffers would cost more than packing them.
  return deflateRawSync(JSON.stringify(payload ?? null), { windowBits: 12, memLevel: 4, chunkSize: 1024 });
}

/** Earlier versions stored the JSON text uncompressed. Throws on a damaged payload. */
export function decodePayload(stored: SQLOutputValue): unknown {
  return parseJson(stored instanceof Uint8Array ? inflateRawSync(stored).toString() : String(stored));
}
