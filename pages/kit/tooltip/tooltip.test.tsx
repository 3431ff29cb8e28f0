/*
 * Tests when the tooltip's box exists: it appears on entry, and goes on leaving, on a click or
 * when the anchor is hidden. An interactive box also has to outlive the pointer's way from the
 * anchor.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { Tooltip, type TooltipProps } from './tooltip';

function tooltipBed(props: Partial<TooltipProps> = {}) {
  const tooltipFn = vi.fn(() => 'Hint');
  const onOuterClick = vi.fn();
  render(
    <div onClick={onOuterClick}>
      <Tooltip tooltipFn={tooltipFn} {...props}>
        <span>Anchor</span>
      </Tooltip>
    </div>,
  );
  return { anchor: screen.getByText('Anchor'), tooltipFn, onOuterClick };
}

/**
 * Searches the whole document, because the box is a portal in the body and not a child of the
 * rendered tree.
 */
const box = () => document.querySelector('[role=tooltip]');

test.each(['mouseLeave', 'click'] as const)('the content exists only from the entry to a %s', (end) => {
  const { anchor, tooltipFn } = tooltipBed();
  expect(tooltipFn).not.toHaveBeenCalled();
  fireEvent.mouseEnter(anchor);
  expect(box()?.textContent).toBe('Hint');
  fireEvent[end](anchor);
  expect(box()).toBeNull();
});

test.each([{ isDisabled: true }, { tooltipFn: () => '' }])('no box is drawn with %o', (props) => {
  fireEvent.mouseEnter(tooltipBed(props).anchor);
  expect(box()).toBeNull();
});

test.for([{ visibility: 'hidden' }, { display: 'none' }])(
  'the box goes when its widget hides under a resting pointer, by %j',
  async (style) => {
    const { anchor } = tooltipBed();
    fireEvent.mouseEnter(anchor);
    Object.assign(anchor.style, style);
    // The change of style is noticed by a `MutationObserver`, which reports later and not at once,
    // so the check has to wait.
    await waitFor(() => expect(box()).toBeNull());
  },
);

test('an interactive box waits for the pointer, and keeps its clicks to itself', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { anchor, onOuterClick } = tooltipBed({ interactive: true });
  fireEvent.mouseEnter(anchor);
  fireEvent.mouseLeave(anchor);
  fireEvent.mouseEnter(screen.getByText('Hint'));
  // Far longer than the 200 ms allowed for crossing: the box survives because hovering it stops
  // the countdown.
  act(() => void vi.advanceTimersByTime(1000));
  fireEvent.click(screen.getByText('Hint'));
  // React passes events from a portal to its React parents, so the click would reach the outer div
  // if the box did not stop it.
  expect(onOuterClick).not.toHaveBeenCalled();
  fireEvent.mouseLeave(screen.getByText('Hint'));
  act(() => void vi.advanceTimersByTime(1000));
  expect(box()).toBeNull();
});
