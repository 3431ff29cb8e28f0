import type { TftGepSourceItem } from '../provider';

/** Tells of the session in the provider's words, where no provider does. */
export interface SessionSource {
  /** Tells the whole session each time, as far as it is known, until disposed. */
  follow(tell: (items: TftGepSourceItem[]) => void): Disposable;
}
