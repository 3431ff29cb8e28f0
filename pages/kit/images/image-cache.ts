import { isWebAddress } from '@corvantile/framework/text/origins';

/** Holds on to images, so that the browser keeps them ready to be drawn. Beyond `limit` the oldest one goes. */
export class ImageCache {
  readonly #images = new Map<string, HTMLImageElement>();

  constructor(readonly limit = Infinity) {}

  /** Starts the download of an image that is not held yet. */
  cacheImage(url: string): HTMLImageElement {
    let image = this.#images.get(url);
    if (image) return image;
    const [oldest] = this.#images.keys();
    if (oldest !== undefined && this.#images.size >= this.limit) this.#images.delete(oldest);
    image = new Image();
    if (isWebAddress(url)) image.src = url;
    this.#images.set(url, image);
    return image;
  }

  isImageCached(url: string): boolean {
    return this.#images.has(url);
  }

  clear(): void {
    this.#images.clear();
  }
}

const pageCache = new ImageCache();

export const getImageCache = (): ImageCache => pageCache;

export function prefetchImage(url: string): void {
  pageCache.cacheImage(url);
}
