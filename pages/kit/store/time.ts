import { useEffect, useEffectEvent } from 'react';

/** Calls `onTime` once, `delayMs` after the mount or after the delay has changed. Null cancels it. */
export function useTimeout(onTime: () => void, delayMs: number | null): void {
  const fire = useEffectEvent(onTime);
  useEffect(() => {
    if (delayMs === null) return undefined;
    const timer = setTimeout(() => fire(), delayMs);
    return () => clearTimeout(timer);
  }, [delayMs]);
}
