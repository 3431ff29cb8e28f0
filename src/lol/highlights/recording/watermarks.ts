import { DEPLOYMENT } from '@corvantile/corv-shared/common/consts/deployment';
import { SECOND } from '@corvantile/corv-shared/common/consts/time';
import type { VideoResolution } from '@corvantile/corv-shared/common/types/video';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { promiseWithRetry } from '@corvantile/corv-shared/common/utils/promise-with-retry';
import { type Timers, withTimeLimit } from '@corvantile/framework/time/waits';
import { getLogger, LolLoggingCategory } from '../../logging';

const logger = getLogger(LolLoggingCategory.LoLGameHighlightsService);

const RESOLUTIONS: readonly VideoResolution[] = ['1080p', '720p'];
const TRY_LIMIT_MS = 10 * SECOND;

/** What the log calls the picture. */
export const watermarkName = (resolution: VideoResolution) => `imageLogo${parseInt(resolution)}`;

/** The logo that the capture draws over the video, as a PNG for each resolution. */
export class Watermarks implements Disposable {
  readonly #clock: Timers;
  readonly #images = new Map<VideoResolution, Uint8Array>();
  readonly #life = new AbortController();
  #loading = Promise.resolve();

  constructor(clock: Timers) {
    this.#clock = clock;
  }

  /** Never fails. A picture that cannot be fetched stays as an earlier load left it. */
  load(): Promise<void> {
    return (this.#loading = this.#loadAll());
  }

  /** Without the picture it waits for a running load, and then tries anew: the line may have been down before. */
  async get(resolution: VideoResolution): Promise<Uint8Array | undefined> {
    if (!this.#images.has(resolution)) await this.#loading;
    if (!this.#images.has(resolution)) await this.load();
    return this.#images.get(resolution);
  }

  [Symbol.dispose](): void {
    this.#life.abort();
  }

  async #loadAll(): Promise<void> {
    const { signal } = this.#life;
    for (const resolution of RESOLUTIONS) {
      const fetchOnce = () =>
        withTimeLimit(this.#clock, TRY_LIMIT_MS, (limit) =>
          fetchImage(resolution, AbortSignal.any([limit, signal])),
        );
      const image = await promiseWithRetry(this.#clock, fetchOnce, SECOND, Boolean, { signal });
      if (signal.aborted) return;
      if (image) this.#images.set(resolution, image);
    }
    for (const resolution of RESOLUTIONS) {
      if (this.#images.has(resolution)) logger.info(`${watermarkName(resolution)} loaded `);
      else logger.error(`unable to load ${watermarkName(resolution)}`);
    }
  }
}

async function fetchImage(resolution: VideoResolution, signal: AbortSignal): Promise<Uint8Array | null> {
  const url = `${DEPLOYMENT.CDN_URL}/assets/common/images/game-highlights/watermark-logo-${resolution}.png`;
  const response = await fetch(url, { signal });
  try {
    const bytes = await response.bytes();
    return response.ok ? bytes : null;
  } catch (error) {
    logger.error(`Highlight service | couldn't load watermark image ${resolution}`, getErrorMessage(error));
    return null;
  }
}
