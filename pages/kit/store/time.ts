import { useEffect, useEffectEvent, useState } from 'react';

/** The wall clock in milliseconds: as at the mount, or renewed every `intervalMs`. Pass null while hidden. */
export function useNow(intervalMs: number | null = null): number {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    if (intervalMs === null) return undefined;
    const renew = () => setNow(Date.now());
    const timers = [setTimeout(renew), setInterval(renew, intervalMs)];
    return () => timers.forEach(clearTimeout);
  }, [intervalMs]);
  return now;
}

/** Calls `onTime` once, `delayMs` after the mount or after the delay has changed. Null cancels it. */
export function useTimeout(onTime: () => void, delayMs: number | null): void {
  const fire = useEffectEvent(onTime);
  useEffect(() => {
    if (delayMs === null) return undefined;
    const timer = setTimeout(() => fire(), delayMs);
    return () => clearTimeout(timer);
  }, [delayMs]);
}
