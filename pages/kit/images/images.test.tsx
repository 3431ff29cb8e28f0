/*
 * Checks how the image components behave when a picture fails, recovers or has an address that
 * must not be requested, and how the cache drops entries. Errors and loads are fired by hand, both
 * on the drawn element and on the images created out of sight, which `watchLoads` collects. Fake
 * timers stand in for the waits between attempts, and the shared stores are reset after each test
 * that uses them.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { resetStores } from '../store/store';
import { CachedImage } from './cached-image';
import { Icon } from './icon';
import { ImageCache, prefetchImage } from './image-cache';
import { Picture } from './picture';
import { RoundImage } from './round-image';

const [A, B] = ['https://cdn.example/a.png', 'https://cdn.example/b.png'];
const image = () => document.querySelector('img')!;

/** Gives the images that are loaded out of sight, in their order. */
function watchLoads(): HTMLImageElement[] {
  const loads: HTMLImageElement[] = [];
  class LoadedImage extends Image {
    constructor() {
      super();
      loads.push(this);
    }
  }
  // The code under test looks up the global `Image` when it creates one, so the stub catches
  // whatever is created from here on.
  vi.stubGlobal('Image', LoadedImage);
  vi.useFakeTimers();
  onTestFinished(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
    resetStores();
  });
  return loads;
}

test.each([Picture, CachedImage, RoundImage])('%o has a failed picture again when it can be had', (View) => {
  // Both are put in the cache before `watchLoads`. `CachedImage` then shows them at once, and its
  // own prefetch creates no further image that would mix with the retries in `loads`.
  prefetchImage(A);
  prefetchImage(B);
  const loads = watchLoads();
  const { rerender } = render(<View src={A} />);
  expect(image().getAttribute('src')).toBe(A);
  fireEvent.error(image());
  expect(image().getAttribute('src')).not.toBe(A);
  rerender(<View src={B} />);
  expect(image().getAttribute('src')).toBe(B);
  rerender(<View src={A} />);
  // The failure belongs to the address, not to the view: going to B and back doesn't try A again
  // early.
  expect(image().getAttribute('src')).not.toBe(A);

  // The first minute brings a retry, which fails; the second brings another, which succeeds.
  // Exactly two loads of A also show that changing `src` started none.
  vi.advanceTimersByTime(60_000);
  fireEvent.error(loads[0]!);
  vi.advanceTimersByTime(60_000);
  expect(loads.map(({ src }) => src)).toEqual([A, A]);
  fireEvent.load(loads[1]!);
  expect(image().getAttribute('src')).toBe(A);
});

test('a failed icon is hidden until it can be had', () => {
  const loads = watchLoads();
  render(<Icon src="https://cdn.example/icon.svg" alt="icon" />);
  const mask = () => screen.getByRole('img').style.maskImage;
  expect(mask()).toContain('icon.svg');
  // The first load is the probe that the icon starts on mounting, as a mask reports no error
  // itself. The retry after the wait is the second.
  fireEvent.error(loads[0]!);
  expect(mask()).toContain('data:');
  vi.advanceTimersByTime(60_000);
  fireEvent.load(loads[1]!);
  expect(mask()).toContain('icon.svg');
});

test.each([Picture, CachedImage, RoundImage])(
  '%o greets no stranger whose share an address names',
  (View) => {
    // The page is a file, where each of these leads to another computer.
    for (const src of [String.raw`\\evil\share\a.png`, '//evil/share/a.png', 'file://evil/share/a.png']) {
      // Makes `CachedImage` count the address as cached and so due at once; otherwise it would
      // stay blank merely for being off screen and prove nothing.
      prefetchImage(src);
      const { unmount } = render(<View src={src} />);
      expect(image().getAttribute('src') ?? '').not.toContain('evil');
      unmount();
    }
  },
);

test('a round image falls back on its placeholder, once', () => {
  // Called for its fake timers and clean-up; the list of loads isn't needed.
  watchLoads();
  render(<RoundImage src={A} placeholderSrc={B} />);
  fireEvent.error(image());
  expect(image().getAttribute('src')).toBe(B);
  // With the placeholder failed too, a built-in data address ends the chain instead of going back
  // to A.
  fireEvent.error(image());
  expect(image().getAttribute('src')).toMatch(/^data:/);
});

test('a full cache drops its oldest image', () => {
  const cache = new ImageCache(2);
  // Age counts from the first insertion: asking for `a` again doesn't renew it, so `c` pushes out
  // `a` and not `b`.
  for (const url of ['a', 'b', 'a', 'c']) cache.cacheImage(url);
  expect(['a', 'b', 'c'].filter((url) => cache.isImageCached(url))).toEqual(['b', 'c']);
});
