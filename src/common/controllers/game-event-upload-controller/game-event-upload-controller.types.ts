/** Stores every `GAME_DATA_EVENT` and uploads it as soon as a user is signed in and the endpoint takes it. */
export interface GameEventUploadController {
  /** Prunes the store and uploads what is pending, until a batch fails. Does nothing while a flush runs. */
  flush(): Promise<void>;
}
