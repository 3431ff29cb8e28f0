/*
 * Checks when a second press of a flag hotkey is accepted and when it is refused. Each row plays
 * steps between two presses, the first at time 0 and the second at the given time.
 */
import { expect, test } from 'vitest';
import { OcrFrameFlagRequests } from './ocr-frame-flag-requests';

type Step = (requests: OcrFrameFlagRequests, uuid: string) => unknown;

const taken: Step = (requests) => requests.take();
const answered: Step = (requests, uuid) => requests.complete(uuid);
const cancelled: Step = (requests, uuid) => requests.cancel(uuid);
const strangers: Step = (requests) => [requests.cancel('another'), requests.complete('another')];

// The rows sit on the edges: busy at 19,999 ms but accepted at 20,000, cooldown at 499 but
// accepted at 500. Foreign uuids change nothing.
test.for<[string, Step[], number, string]>([
  ['no frame has come', [strangers], 60_000, 'pending'],
  ['no answer has come', [taken, strangers], 19_999, 'busy'],
  ['the answer is overdue', [taken], 20_000, 'accepted'],
  ['it was answered at once', [taken, answered], 499, 'cooldown'],
  ['it was answered', [taken, answered], 500, 'accepted'],
  ['it was cancelled before a frame', [cancelled], 500, 'accepted'],
])('a second press when %s', ([, steps, now, expected]) => {
  const requests = new OcrFrameFlagRequests();
  const { uuid } = requests.onHotkeyStates({ 'upgrade-check': 'pressed' }, 0).accepted!;
  // Without the release the second press would count as a held key and be passed over in silence.
  requests.onHotkeyStates({ 'upgrade-check': 'released' }, 0);
  for (const step of steps) step(requests, uuid);
  const { accepted, rejections } = requests.onHotkeyStates({ 'upgrade-check': 'pressed' }, now);
  expect(accepted ? 'accepted' : rejections[0]?.reason).toBe(expected);
});

test('a key that is held, and other hotkeys, ask for nothing and are not refused', () => {
  const requests = new OcrFrameFlagRequests();
  requests.onHotkeyStates({ 'upgrade-check': 'pressed' }, 0);
  requests.take();
  // "constructor" would be found on a plain object used as the lookup table.
  const states = { 'upgrade-check': 'hold', 'toggle-overlay': 'pressed', constructor: 'pressed' };
  expect(requests.onHotkeyStates(states, 60_000)).toEqual({ rejections: [] });
});
