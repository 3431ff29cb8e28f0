/** Small JSON state that outlives the process. Answers from memory and writes within a second of a change. */
export interface StoreService {
  /** Only while another program keeps the stored state from being read: settles when it has been. */
  readonly lateReading?: Promise<void> | undefined;
  /** `initial` stands in for a value that is absent or null. */
  get<Value>(key: string, initial: Value): Value;
  get<Value = unknown>(key: string): Value | undefined;
  set(key: string, value: unknown): void;
  /** Has written the file when it returns. */
  setSync(key: string, value: unknown): void;
  /** Stores `initial` unless there is a value, also where that could not be read yet. */
  touch(key: string, initial: unknown): void;
  delete(key: string): void;
  deleteSync(key: string): void;
  /** Also true for a stored null. */
  has(key: string): boolean;
}
