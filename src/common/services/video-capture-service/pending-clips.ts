import type { HighlightClipResult } from '@corvantile/corv-shared/desktop/types/video-capture';
import { dispose } from '@corvantile/framework/disposable';
import { limitsOf, type Timers } from '@corvantile/framework/time/waits';
import { logger } from './capture-log';
import type { ClipSaved } from './capture-protocol';

/** A busy computer may well take ten seconds, in the middle of a fight for one. */
export const CLIP_LIMIT_MS = 30_000;

interface PendingClip {
  readonly timer: Disposable;
  resolve(result: HighlightClipResult): void;
  reject(reason: unknown): void;
}

/** The clips that the server has been asked for and has not confirmed, by path. */
export class PendingClips {
  readonly #clock: Timers;
  readonly #clips = new Map<string, PendingClip>();

  constructor(clock: Timers) {
    this.#clock = limitsOf(clock);
  }

  get isEmpty(): boolean {
    return this.#clips.size === 0;
  }

  /** Throws when that path is pending already. */
  add(path: string): Promise<HighlightClipResult> {
    if (this.#clips.has(path)) throw new Error(`Already pending video "${path}"`);
    return new Promise((resolve, reject) => {
      const expire = () => this.#take(path)?.reject(new Error(`Timeout while recording "${path}"`));
      this.#clips.set(path, { resolve, reject, timer: this.#clock.after(CLIP_LIMIT_MS, expire) });
    });
  }

  confirm({ path, before, after }: ClipSaved): void {
    const clip = this.#take(path);
    if (!clip) return logger.warn(`can't find video pending for ${path}`);
    logger.info(`video pending resolved for ${path}`);
    clip.resolve({ path, from: before, to: after, hash: '' });
  }

  abandon(): void {
    for (const path of this.#clips.keys()) this.#take(path)?.reject('Capturing was stopped');
  }

  #take(path: string): PendingClip | undefined {
    const clip = this.#clips.get(path);
    this.#clips.delete(path);
    dispose(clip?.timer);
    return clip;
  }
}
