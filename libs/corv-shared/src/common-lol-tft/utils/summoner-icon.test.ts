/*
 * Walks the icon fallback with plain event targets in place of image elements, so nothing is
 * loaded and each failure is an event sent by hand.
 */
import { expect, test } from 'vitest';
import { attachSummonerIconFallback, getSummonerIconFallbackUrl, summonerIconUrl } from './summoner-icon';

function brokenImage(src: string): HTMLImageElement {
  // `complete` with a natural width of 0 is how a browser shows an image whose loading has ended
  // in failure.
  return Object.assign(new EventTarget(), { src, complete: true, naturalWidth: 0 }) as HTMLImageElement;
}

test('an icon that has already failed walks the chain to its end', () => {
  const image = brokenImage(summonerIconUrl(7));
  attachSummonerIconFallback(image);
  // Each file is noted before its error is sent. Attaching has already moved the image off the
  // CDN, so the first is `7.jpg`, and the repeated `29.jpg` shows that the chain has ended.
  const tried = Array.from({ length: 4 }, () => {
    const file = image.src.split('/').at(-1);
    image.dispatchEvent(new Event('error'));
    return file;
  });
  expect(tried).toEqual(['7.jpg', '29.png?1', '29.jpg', '29.jpg']);
});

test('a detached image stays where it is', () => {
  const image = brokenImage(summonerIconUrl(7));
  // Attaching moves the broken image to the mirror at once. Detaching then leaves it there, so the
  // error below changes nothing.
  attachSummonerIconFallback(image)?.();
  image.dispatchEvent(new Event('error'));
  expect(image.src).toMatch(/\/profile-icons\/7\.jpg$/);
});

test("another host's profile icon has no fallback", () => {
  // The path fits the mirror's pattern, so it is the host alone that rules this address out.
  expect(getSummonerIconFallbackUrl('https://other.example/profile-icons/7.jpg')).toBeNull();
});
