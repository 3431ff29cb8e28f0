/** Wraps a clean-up so that it runs once, however often it is disposed. */
export function toDisposable(cleanUp: () => void): Disposable {
  let disposed = false;
  return {
    [Symbol.dispose]() {
      if (disposed) return;
      disposed = true;
      cleanUp();
    },
  };
}

export function dispose(disposable: Disposable | null | undefined): void {
  disposable?.[Symbol.dispose]();
}
