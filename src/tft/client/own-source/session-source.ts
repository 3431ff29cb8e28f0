import type { TftGepSourceItem } from '../provider';

/** In place of a queue's id: the session has moved on, and nobody has named the new queue. */
export const NO_KNOWN_QUEUE = 'not known';

/** Tells of the session in the provider's words, where no provider does. */
export interface SessionSource {
  /** Tells the whole session each time, as far as it is known, until disposed. */
  follow(tell: (items: TftGepSourceItem[]) => void): Disposable;
}
