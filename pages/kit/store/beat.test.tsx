/*
 * Checks on a fake clock when atNextBeat runs its updates. Each case lists events by time and
 * owner; the expected strings name the event shown and the moment it was shown, both in
 * milliseconds from the start.
 */
import { fireEvent } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';

/**
 * Owners are told apart by identity, so two empty objects are enough.
 */
const [gold, score] = [{}, {}];

// In the second case the beat at 60 lets the event at 500 wait until 1260 (60 + 1200). At 1000 the
// rest of 800 is over, so the beat moves up to 1060. There gold's newer update runs before
// score's, because it took over the place of gold's older one in the Map.
test.each<[string, [at: number, owner: object | 'click'][], string[]]>([
  [
    'the events of a poll are shown together',
    [
      [0, gold],
      [40, score],
      [1000, gold],
    ],
    ['0 at 60', '40 at 60', '1000 at 1060'],
  ],
  [
    'the next poll overtakes one in between',
    [
      [0, gold],
      [500, gold],
      [510, score],
      [1000, gold],
    ],
    ['0 at 60', '1000 at 1060', '510 at 1060'],
  ],
  [
    'the last one is not lost',
    [
      [0, gold],
      [500, gold],
    ],
    ['0 at 60', '500 at 1260'],
  ],
  [
    'the answer to a click does not wait',
    [
      [0, gold],
      [300, 'click'],
      [310, score],
    ],
    ['0 at 60', '310 at 370'],
  ],
])('%s', async (_name, events, expected) => {
  // The timer and the last beat live in module variables, so each case imports a fresh module.
  // Otherwise the beat of one case would make the next one rest.
  vi.resetModules();
  const { atNextBeat } = await import('./beat');
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const start = performance.now();
  const shown: string[] = [];
  for (const [at, owner] of events) {
    // Moves the clock on to the event, which also runs a beat that falls due on the way.
    vi.advanceTimersByTime(start + at - performance.now());
    if (owner === 'click') fireEvent.click(document.body);
    else atNextBeat(owner, () => shown.push(`${at} at ${performance.now() - start}`));
  }
  vi.runAllTimers();
  expect(shown).toEqual(expected);
});
