/*
 * Checks which ad size a slot settles on, by rendering `AdSlotView` with faked measurements and
 * reading the `cid` of its `owadview`. `drawSlot` sets up the fake, renders and returns that
 * element.
 */
import { Logger } from '@corvantile/corv-shared/common/utils/logger';
import { render } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { AdSlotView } from './ad-slot-view';
import type { OwAdOptions } from './choose-ad-size';

const VIDEO: OwAdOptions = { sizeChoosePrinciple: 'width-only', size: [{ width: 400, height: 300 }] };
const BANNERS: OwAdOptions = {
  sizeChoosePrinciple: 'height-and-width',
  size: [
    { width: 728, height: 90 },
    { width: 300, height: 250 },
  ],
};

/** Measures as a browser would in a window that is drawn at `windowScale`. */
function drawSlot(
  options: OwAdOptions,
  [width, height]: readonly [number, number],
  windowScale = 1,
  cidSuffix = 't-lccv',
) {
  // A plain function, not an arrow, because it needs the measured element as `this` to read the
  // scale in its style.
  vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockImplementation(function (this: HTMLElement) {
    // With a window scale of 0.7 the slot corrects by 1.43, so the factor is 1.001 and a width of
    // 400 measures 400.4, which still fits.
    const factor = windowScale * Number(/scale\((.+)\)/.exec(this.style.transform)?.[1] ?? 1);
    return new DOMRect(0, 0, width * factor, height * factor);
  });
  onTestFinished(() => void vi.restoreAllMocks());
  const { container } = render(
    <AdSlotView adId="slot" owAdOptions={options} {...{ cidSuffix, windowScale }} />,
  );
  return container.querySelector('owadview')!;
}

test.for([
  [VIDEO, [400, 0], 1, 'e-t-lccv-400'],
  [VIDEO, [399, 300], 1, ''],
  [VIDEO, [400, 300], 0.7, 'e-t-lccv-400'],
  [BANNERS, [400, 260], 1, 'e-t-lccv-300'],
  [BANNERS, [400, 200], 1, ''],
] as const)(
  'case %#: the placement is named after the first size that has room',
  ([options, room, scale, cid]) => {
    const view = drawSlot(options, room, scale);
    // The first row passes with a height of 0 because `width-only` ignores height.
    expect([view.getAttribute('cid'), view.parentElement!.style.display]).toEqual([cid, cid ? '' : 'none']);
    // The scale that was added for measuring must be gone again afterwards.
    expect(document.getElementById('slot')!.style.transform).toBe('');
  },
);

test('a name that is too long is cut, and logged whole', () => {
  const error = vi.spyOn(Logger, 'error').mockImplementation(() => {});
  // The whole name has 21 characters, so the cut takes the last zero of 400.
  expect(drawSlot(VIDEO, [400, 300], 1, 'fifteen-letters').getAttribute('cid')).toBe('e-fifteen-letters-40');
  expect(error).toHaveBeenCalledWith(expect.any(String), {
    adId: 'slot',
    cid: 'e-fifteen-letters-400',
    maxLength: 20,
  });
});
