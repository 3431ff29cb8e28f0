/*
 * Implements the store on top of one StoredRecord, which holds the entries in memory and does the
 * reading and writing. Subclasses choose the file and its encoding, and init has to run before
 * stored values can be read.
 */
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import type { StoredRecord } from '../../core/files/stored-record';
import type { StoreService } from './store-service.types';

export abstract class BaseStore implements StoreService, AsyncDisposable {
  readonly #record: StoredRecord;

  constructor(record: StoredRecord) {
    this.#record = record;
  }

  init(): Promise<void> {
    return this.#record.load();
  }

  get lateReading(): Promise<void> | undefined {
    return this.#record.lateReading;
  }

  get<Value>(key: string, initial?: Value): Value {
    // Only null and undefined give way to the initial value; a stored false, 0 or empty text is
    // returned.
    return (this.#record.entries.get(key) ?? initial) as Value;
  }

  set(key: string, value: unknown): void {
    this.#record.set(key, value);
    this.#record.save();
  }

  setSync(key: string, value: unknown): void {
    this.#record.set(key, value);
    this.#record.saveSync();
  }

  touch(key: string, initial: unknown): void {
    if (isDef(this.get(key))) return;
    // Recorded as an assumption and not as a set value, since a late reading may still bring the
    // stored one.
    this.#record.assume(key, initial);
    this.#record.save();
  }

  delete(key: string): void {
    this.#record.delete(key);
    this.#record.save();
  }

  deleteSync(key: string): void {
    this.#record.delete(key);
    this.#record.saveSync();
  }

  has(key: string): boolean {
    return this.#record.entries.has(key);
  }

  [Symbol.asyncDispose](): Promise<void> {
    return this.#record[Symbol.asyncDispose]();
  }
}
