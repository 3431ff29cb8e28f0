import { Analytics } from '@corvantile/corv-shared/common/analytics/analytics';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';

const WATCH_MARKS = [50, 90] as const;

/** The last position that any player of the page has reported, in seconds. */
const videoProgressByUrl = new Map<string, number>();

/** Reports how far one player's video is watched, each step once. */
export class VideoTracker {
  readonly #marksAhead = new Set(WATCH_MARKS);
  #hasStarted = false;

  constructor(readonly link: string) {}

  started(): void {
    if (!this.#hasStarted) Analytics.video.videoStarted(this.link, false);
    this.#hasStarted = true;
  }

  progressed(position: number, duration: number): void {
    if (this.#marksAhead.size === 0) return;
    const previous = videoProgressByUrl.get(this.link);
    videoProgressByUrl.set(this.link, position);
    if (!previous || !duration) return;
    for (const mark of this.#marksAhead) {
      const seconds = (duration * mark) / 100;
      if (previous >= seconds || position < seconds) continue;
      this.#marksAhead.delete(mark);
      Analytics.video.videoWatched(this.link, false, `${mark}%`);
    }
  }

  crashed(error: unknown): void {
    Analytics.video.videoCrashed(this.link, false, getErrorMessage(error));
  }
}
