import { useSyncExternalStore } from 'react';

/** The display's pixels to one of the page. It changes a moment after the game has moved to another display. */
export const usePixelRatio = () => useSyncExternalStore(followPixelRatio, () => devicePixelRatio);

function followPixelRatio(onChange: () => void): () => void {
  // A query tells only of the end of one ratio.
  let end = new AbortController();
  function follow(): void {
    end = new AbortController();
    matchMedia(`(resolution: ${devicePixelRatio}dppx)`).addEventListener(
      'change',
      () => {
        follow();
        onChange();
      },
      { once: true, signal: end.signal },
    );
  }
  follow();
  return () => end.abort();
}
