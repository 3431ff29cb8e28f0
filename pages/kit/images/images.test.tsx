import { fireEvent, render } from '@testing-library/react';
import { expect, test } from 'vitest';
import { CachedImage } from './cached-image';
import { ImageCache, prefetchImage } from './image-cache';
import { Picture } from './picture';
import { RoundImage } from './round-image';

const image = () => document.querySelector('img')!;

test.each([Picture, CachedImage, RoundImage])('%o tries again with a new source after a failure', (View) => {
  prefetchImage('a.png');
  const { rerender } = render(<View src="a.png" />);
  expect(image().getAttribute('src')).toBe('a.png');
  fireEvent.error(image());
  expect(image().getAttribute('src')).not.toBe('a.png');
  rerender(<View src="b.png" />);
  expect(image().getAttribute('src')).toBe('b.png');
});

test('a round image falls back on its placeholder, once', () => {
  render(<RoundImage src="a.png" placeholderSrc="mirror.png" />);
  fireEvent.error(image());
  expect(image().getAttribute('src')).toBe('mirror.png');
  fireEvent.error(image());
  expect(image().getAttribute('src')).toMatch(/^data:/);
});

test('a full cache drops its oldest image', () => {
  const cache = new ImageCache(2);
  for (const url of ['a', 'b', 'a', 'c']) cache.cacheImage(url);
  expect(['a', 'b', 'c'].filter((url) => cache.isImageCached(url))).toEqual(['b', 'c']);
});
