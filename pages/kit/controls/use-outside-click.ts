/*
 * Listens on the document for mouse and touch presses while the component is mounted, and passes
 * on those that miss the element.
 */
import { type RefObject, useEffect, useEffectEvent } from 'react';

/** Hears every press whose target lies outside the element. */
export function useOutsideClick(ref: RefObject<Element | null>, handler: (event: Event) => void): void {
  // Sees the latest `handler` at the time of a press, so the listeners are added once and needn't
  // follow its changes.
  const onPress = useEffectEvent((event: Event) => {
    if (ref.current && !ref.current.contains(event.target as Node)) handler(event);
  });
  useEffect(() => {
    const listener = (event: Event) => onPress(event);
    const types = ['mousedown', 'touchstart'];
    for (const type of types) document.addEventListener(type, listener);
    return () => types.forEach((type) => document.removeEventListener(type, listener));
  }, []);
}
