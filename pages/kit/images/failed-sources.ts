import { Repeats } from '@corvantile/framework/time/repeats';
import { ALL_DAY } from '@corvantile/framework/time/try-again';
import { createStore, useStore } from '../store/store';

/** The pictures that could not be loaded, for all views of the page. */
const failedSources = createStore<readonly string[]>({ first: () => [] });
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

function loadAgain(src: string): void {
  const image = new Image();
  image.onload = () => {
    repeats.forget(src);
    failedSources.set(failedSources.get().filter((failed) => failed !== src));
  };
  image.onerror = () => repeats.later(src, () => loadAgain(src));
  image.src = src;
}
