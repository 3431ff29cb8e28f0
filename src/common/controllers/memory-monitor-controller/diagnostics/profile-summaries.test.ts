/*
 * Checks how script addresses become stable keys and how heap and CPU profiles become rankings by
 * script and by function. Hand-made call trees go through the two aggregating functions, and the
 * expected figures show how cost passes to callers, how it is rounded and how many entries remain.
 */
import { expect, test } from 'vitest';
import {
  aggregateCpuProfile,
  aggregateSamplingProfile,
  type HeapProfileNode,
  scriptKey,
} from './profile-summaries';
import { MB } from './units';

const APP = 'https://app.test/main.js';
/**
 * The defaults describe a built-in function: no address, and a negative line that is left out of
 * its key.
 */
const frame = (functionName: string, url = '', lineNumber = -1) => ({ functionName, url, lineNumber });

// An `app:` address has the origin 'null', so its protocol is used and the host drops out. The ten
// hex digits of 0123abcDEF exceed the minimum of eight, so they become a star.
test.each([
  ['', '(native)'],
  ['C:\\Users\\ann\\app\\preload.js', 'preload.js'],
  ['FILE:///home/ann/build/index.js', 'index.js'],
  ['https://app.test/js/main.0123abcDEF.js?v=1#top', 'https://app.test/js/main.*.js'],
  ['app://lol/player.js', 'app:/player.js'],
  ['x'.repeat(150), 'x'.repeat(100)],
])('the script key of %j is %j', (url, key) => {
  expect(scriptKey(url)).toBe(key);
});

test('heap that a built-in function allocated counts for the script that called it', () => {
  const push = { callFrame: frame('push'), selfSize: 3.26 * MB, children: [] };
  const hoard = { callFrame: frame('hoard', APP, 9), selfSize: MB, children: [push] };
  const ad = { callFrame: frame('', 'https://ads.test/a.js', 0), selfSize: 2 * MB, children: [] };

  const { byScript, byFunction } = aggregateSamplingProfile({
    callFrame: frame('(root)'),
    selfSize: 0,
    children: [hoard, ad],
  });

  // `push` has no script, so its 3.26 MB join the 1 MB of `hoard`: 4.26, rounded to 4.3 after
  // adding.
  expect(Object.entries(byScript)).toEqual([
    [APP, 4.3],
    ['https://ads.test/a.js', 2],
  ]);
  expect(Object.entries(byFunction)).toEqual([
    [`push ${APP}`, 3.3],
    ['(anonymous) https://ads.test/a.js:1', 2],
    [`hoard ${APP}:10`, 1],
  ]);
});

test('a profile deeper than the call stack yields its 15 heaviest functions', () => {
  let head: HeapProfileNode = { callFrame: frame('leaf', APP), selfSize: 0, children: [] };
  // The last one made is the root, so f20000 is both the outermost and the heaviest.
  for (let depth = 1; depth <= 20_000; depth++) {
    head = { callFrame: frame(`f${depth}`, APP), selfSize: depth * MB, children: [head] };
  }
  const functions = Object.keys(aggregateSamplingProfile(head).byFunction);
  expect([functions.length, functions[0]]).toEqual([15, `f20000 ${APP}`]);
});

test('a CPU profile spreads its length over all hits and leaves idle time out', () => {
  const nodes = [
    { id: 1, callFrame: frame('(root)'), children: [2, 3, 99] },
    { id: 2, callFrame: frame('(idle)'), hitCount: 6 },
    { id: 3, callFrame: frame('spin', APP, 0), hitCount: 3, children: [4] },
    { id: 4, callFrame: frame('sort'), hitCount: 1 },
  ];
  // 5000 ms over 6 + 3 + 1 hits is 500 ms a hit. The idle 3000 ms appear in no ranking, and the
  // unknown child 99 is passed over.
  expect(aggregateCpuProfile({ nodes, startTime: 1_000_000, endTime: 6_000_000 })).toEqual({
    durationMs: 5000,
    byScript: { [APP]: 2000 },
    byFunction: { [`spin ${APP}:1`]: 1500, [`sort ${APP}`]: 500 },
  });
});

test('a CPU profile without hits has its length and empty rankings', () => {
  const profile = { nodes: [{ id: 1, callFrame: frame('spin', APP) }], startTime: 0, endTime: 4_999_600 };
  // Without hits the time per hit is 0 instead of a division by zero, and 4999.6 ms round to 5000.
  expect(aggregateCpuProfile(profile)).toEqual({ durationMs: 5000, byScript: {}, byFunction: {} });
});
