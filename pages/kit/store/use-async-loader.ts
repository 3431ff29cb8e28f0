/*
 * Runs a promise-returning function after the mount and reports its progress as state: loading at
 * first, then finished with either a response or an error.
 */
import { useEffect, useState } from 'react';

export interface LoaderState<Response> {
  isLoading?: boolean;
  /**
   * True after a failure as well; then response is null and error holds the reason.
   */
  isLoaded?: boolean;
  response?: Response | null;
  error?: unknown;
}

/** Runs `load` once after the mount, with the parameters of the first drawing. */
export function useAsyncLoader<Params extends unknown[], Response>(
  load: (...params: Params) => Promise<Response>,
  ...params: Params
): LoaderState<Response> {
  // Kept in state so that its identity never changes and the effect does not run again for new
  // parameters. Promise.try turns a synchronous throw of `load` into a rejection, which ends in
  // `error` like any other.
  const [run] = useState(() => () => Promise.try(() => load(...params)));
  const [state, setState] = useState<LoaderState<Response>>({ isLoading: true });
  useEffect(() => {
    let isMounted = true;
    const finish = (response: Response | null, error: unknown) => {
      if (isMounted) setState({ isLoading: false, isLoaded: true, response, error });
    };
    run().then(
      (response) => finish(response, null),
      (error: unknown) => finish(null, error),
    );
    return () => {
      // The load itself goes on, but its result is ignored.
      isMounted = false;
    };
  }, [run]);
  return state;
}
