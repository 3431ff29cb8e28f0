import type { PageDriver } from './page-driver';
import type { Story } from './story';
import { until } from './until';

/** Waits for every picture of the page, masks and backgrounds too, and gives the addresses of those that fail. */
const BROKEN_PICTURES = `(async () => {
  const addresses = new Set([...document.images].map((image) => image.dataset.failedSrc ?? image.src).filter(Boolean));
  for (const element of document.querySelectorAll('body *')) {
    const { maskImage, backgroundImage } = getComputedStyle(element);
    for (const [, address] of (maskImage + backgroundImage).matchAll(/url\\("(.*?)"\\)/g)) addresses.add(address);
  }
  const failures = await Promise.all([...addresses].map((src) =>
    Object.assign(new Image(), { src }).decode().then(() => [], () => [src])));
  await document.fonts.ready;
  return failures.flat();
})()`;

/** What a player would call broken in an overlay: pictures that do not load, and errors in its page's log. */
export async function faultsOf(story: Story, overlay: PageDriver, windowKey: string): Promise<string[]> {
  const broken = await until('the pictures', () => overlay.evaluate<string[]>(BROKEN_PICTURES));
  const errors = story.log(windowKey).match(/^\S+ \[ERROR\].*$/gm) ?? [];
  return [
    ...broken.map((address) => `broken picture: ${address}`),
    ...[...story.standIns.cdn.misses].map((path) => `not on the CDN: ${path}`),
    ...errors,
  ];
}
