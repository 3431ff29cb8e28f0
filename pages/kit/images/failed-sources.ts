import { Repeats } from '@corvantile/framework/time/repeats';
import { ALL_DAY } from '@corvantile/framework/time/try-again';
import { useEffect } from 'react';
import { createStore, useStore } from '../store/store';

/** The pictures that could not be loaded, for all views of the page. */
const failedSources = createStore<readonly string[]>({ first: () => [] });
const watchedMasks = new Set<string>();
const repeats = new Repeats(
  {
    after(ms, run) {
      const timer = setTimeout(run, ms);
      return { [Symbol.dispose]: () => clearTimeout(timer) };
    },
  },
  ALL_DAY,
);

export function useHasFailed(src: string | null | undefined): boolean {
  return useStore(failedSources, (failed) => !!src && failed.includes(src));
}

/** The picture is loaded again out of sight, more and more seldom, and shown when that succeeds. */
export function reportFailure(src: string): void {
  if (failedSources.get().includes(src)) return;
  failedSources.set([...failedSources.get(), src]);
  repeats.later(src, () => loadAgain(src));
}

/** For an icon: it is drawn as a mask, and the browser has no event for one that can't be loaded. */
export function useHasMaskFailed(src: string): boolean {
  useEffect(() => {
    if (watchedMasks.has(src)) return;
    watchedMasks.add(src);
    loadAgain(src);
  }, [src]);
  return useHasFailed(src);
}

function loadAgain(src: string): void {
  const image = new Image();
  // In the same mode as the mask itself, which then needs no second request.
  if (watchedMasks.has(src)) image.crossOrigin = 'anonymous';
  image.onload = () => {
    repeats.forget(src);
    failedSources.set(failedSources.get().filter((failed) => failed !== src));
  };
  image.onerror = () => {
    if (failedSources.get().includes(src)) repeats.later(src, () => loadAgain(src));
    else reportFailure(src);
  };
  image.src = src;
}
