/*
 * Chooses the ad size that has room in a slot and renders an `owadview` named after it, or hides
 * it when nothing fits. `useAdSlot` measures the drawn element in an effect and keeps the size in
 * state, so the first render has no size yet. `useIntersectionEntry` tells it when the slot comes
 * near the view, which triggers another measurement.
 */
import { Logger } from '@corvantile/corv-shared/common/utils/logger';
import type { Size } from '@corvantile/framework/geometry';
import { createElement, type CSSProperties, memo, useEffect, useState } from 'react';
import { cx } from '../theme/cx';
import { chooseAdSize, type OwAdOptions } from './choose-ad-size';
import styles from './ad-slot.module.css';

interface AdSlot {
  /** Also the id of the slot's element. */
  adId: string;
  cidSuffix: string;
  /**
   * Compared by identity, so a new object on each render would have the slot measured each time.
   */
  owAdOptions: OwAdOptions;
  windowScale?: number;
  /** Any change of it has the size chosen anew. */
  viewport?: unknown;
}

const MAX_CID_LENGTH = 20;

/** Reserves the box of one placement. Filling its `owadview` is the business of an ad runtime. */
// @unused
export const AdSlotView = memo(function AdSlotView({
  className,
  style,
  ...slot
}: AdSlot & { className?: string; style?: CSSProperties }) {
  const { elementRef, actualSize, cid } = useAdSlot(slot);
  return (
    <div className={cx(styles.box, className)} style={style}>
      <div key={slot.adId} id={slot.adId} ref={elementRef} className={styles.slot}>
        <div
          style={actualSize ? { width: actualSize.width, height: actualSize.height } : { display: 'none' }}
        >
          {createElement('owadview', { key: cid, cid })}
        </div>
      </div>
    </div>
  );
});

export function useAdSlot({ adId, cidSuffix, owAdOptions, windowScale, viewport }: AdSlot) {
  const [elementRef, entry] = useIntersectionEntry({ rootMargin: '150px' });
  const [actualSize, setActualSize] = useState<Size | null>(null);
  const isVisible = entry?.isIntersecting ?? false;
  useEffect(() => {
    const element = document.getElementById(adId);
    // oxlint-disable-next-line react/set-state-in-effect -- the room can be measured only once the slot is drawn
    if (element) setActualSize(chooseAdSize(element, owAdOptions, windowScale)?.[0] ?? null);
  }, [adId, owAdOptions, windowScale, isVisible, viewport]);

  // The suffix `t-lccv` and a width of 400 give `e-t-lccv-400`. Without a size the name is empty.
  const cid = actualSize ? `e-${cidSuffix}-${actualSize.width}` : '';
  if (cid.length > MAX_CID_LENGTH) {
    Logger.error('[OWElectronAd] cid exceeds max length', { adId, cid, maxLength: MAX_CID_LENGTH });
  }
  // Cut only after the check above, so that the log holds the whole name.
  return { elementRef, actualSize, cid: cid.slice(0, MAX_CID_LENGTH) };
}

function useIntersectionEntry({ rootMargin }: { rootMargin: string }) {
  // The element is state rather than a ref object, so that mounting or replacing it runs the
  // effect again and the observer moves to the new one.
  const [element, setElement] = useState<Element | null>(null);
  const [entry, setEntry] = useState<IntersectionObserverEntry>();
  useEffect(() => {
    const observer = new IntersectionObserver(([first]) => setEntry(first), { rootMargin });
    if (element) observer.observe(element);
    return () => observer.disconnect();
  }, [element, rootMargin]);
  return [setElement, entry] as const;
}
