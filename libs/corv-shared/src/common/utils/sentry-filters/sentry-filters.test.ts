/*
 * Runs captured errors through the filters that decide what is reported. Whole events go to
 * `defaultBeforeSend`, which answers with the event or with null, while the fingerprint, dedup,
 * breadcrumb and sample rate helpers are called directly. The dedup helpers remember keys from one
 * call to the next, so their tests pass in their own times and use keys of their own.
 */
import { expect, test, vi } from 'vitest';
import { cases } from '../../../cases.fixture';
import { applyFingerprintAndDedup, DEDUP_MAX_ENTRIES, isDuplicateWithinWindow } from './dedup';
import type { ReportEvent, ReportException } from './event';
import { buildFingerprintKey, collapseBracketedBlocks } from './fingerprint';
import { defaultBeforeSend, filterBreadcrumb } from './page-hooks';
import { resolveSampleRate } from './sampling';

/**
 * `more` is spread last and can therefore replace the type: with `{ type: 'AbortError' }` the
 * exception is no longer an 'Error'.
 */
function thrown(value: string, files: string[] = [], more: ReportException = {}): ReportEvent {
  const frames = files.map((filename) => ({ filename }));
  return { exception: { values: [{ type: 'Error', value, stacktrace: { frames }, ...more }] } };
}

const ours = 'https://app.corvantile.example/main.js';
const listener = { mechanism: { type: 'instrument' } };

// Some rows are pairs that differ in one point: 'abc' is dropped without a stack and sent with
// one, and 'Non-Error promise rejection' counts only at the start of the text.
test.each<[string, ReportEvent, boolean]>([
  ['an empty event', {}, false],
  ['a minified name', thrown(' abc '), false],
  ['a minified name with a stack', thrown('abc', [ours]), true],
  ['a short sentence', { message: 'a b' }, true],
  ['a rejection without a reason', thrown('Object captured as promise rejection with keys: a'), false],
  ['a rejection with one', thrown('Event captured as promise rejection with message `no`'), true],
  ['an expected error', thrown('Non-Error promise rejection of x', [ours]), false],
  ['the same words later on', thrown('See: Non-Error promise rejection', [ours]), true],
  ["an extension's error", thrown('can\'t access property "document", frame is null', [ours]), false],
  ['an injected script', thrown('injected', [ours, 'https://host/ line 2 %3E%20injectedScript']), false],
  ['a foreign listener', thrown('foreign', [ours, '<anonymous>'], listener), false],
  ['our own listener', thrown('own', [ours, ours], listener), true],
  ['a lost network', thrown('net::err_network_changed', [ours]), false],
  ['an aborted request', thrown('aborted', [ours], { type: 'AbortError' }), false],
])('a page and %s', (_name, event, isSent) => {
  expect(defaultBeforeSend(event)).toBe(isSent ? event : null);
});

test.each([
  ['Loading chunk 12 failed', 0.01],
  ['Script error.', 0.05],
])('of "%s" a share of %d is kept', (message, share) => {
  // The first draw equals the share and the event is dropped, because the sampling compares with a
  // strict `<`. The second, 0.009 for a share of 0.01, keeps it. `using` restores the real
  // `Math.random` when the test ends.
  using _random = vi
    .spyOn(Math, 'random')
    .mockReturnValueOnce(share)
    .mockReturnValueOnce(share - 0.001);
  expect(defaultBeforeSend(thrown(message))).toBeNull();
  expect(defaultBeforeSend(thrown(message))).not.toBeNull();
});

test('queries, cookies and credentials never leave', () => {
  // The mixed case is deliberate input: header names have to match whatever their case.
  const headers = { Authorization: 'secret', cookie: 'secret', REFERER: 'secret', Accept: '*/*' };
  const sent = defaultBeforeSend({
    message: 'Sign-in broke',
    request: { url: '/a?code=secret', query_string: 'code=secret', cookies: { a: 'secret' }, headers },
    breadcrumbs: [{}, { data: { url: '/b?secret', from: '/c?secret', to: '/d?secret' } }],
  });
  expect(sent?.request).toEqual({ url: '/a', headers: { Accept: '*/*' } });
  // Searches the whole event, so it also covers the three breadcrumb addresses.
  expect(JSON.stringify(sent)).not.toContain('secret');
});

// Brackets and escaped quotes inside a quoted string do not end a block. A stray `]` stays, and a
// block that is never closed is cut to the end of the text.
cases(collapseBracketedBlocks, [['a {"b":["]\\"}"]} c [1] ] "d'], 'a … c … ] "d'], [['a [b {c} d'], 'a …']);
// A key is type, message and the last frame's file. 42 becomes N but the 2 in v2 stays, and the
// message is cut at 200 characters. Without an exception the type is 'Error' and the file
// 'unknown'.
cases(
  buildFingerprintKey,
  [
    [
      thrown('Match 42 of 123e4567-e89b-02d3-c456-426614174000 in v2: {"a":1}', [
        'x',
        '/js/17.0a1b2c3d.js?v=1',
      ]),
    ],
    'Error::Match N of UUID in v2: …::/js/[chunk].[hash].js',
  ],
  [[{ message: 'No c:\\Users\\ann\\file' }], 'Error::No c:\\Users\\<user>\\file::unknown'],
  [[{ message: 'x'.repeat(201) }], `Error::${'x'.repeat(200)}::unknown`],
);

// The repeats at 10 to 110 s make the 11 that the report at 120 s carries. The window runs from
// the last report sent; if each repeat renewed it, this error would never be sent again.
test('an error that repeats every 10 s is sent every two minutes, with the number dropped', () => {
  const sent = Array.from({ length: 25 }, (_, turn) => turn * 10).flatMap((second) => {
    const event = applyFingerprintAndDedup(thrown(`Poll ${second} failed`), second * 1000);
    return event ? [[second, event.tags?.dedup_suppressed]] : [];
  });
  expect(sent).toEqual([
    [0, undefined],
    [120, 11],
    [240, 11],
  ]);
});

test('the oldest key is forgotten when the cache is full', () => {
  for (let key = 0; key <= DEDUP_MAX_ENTRIES; key++) isDuplicateWithinWindow(`key ${key}`, 0);
  // Key 1 has to be asked first: asking for the forgotten key 0 stores it again, which pushes out
  // the oldest key left, and that is key 1.
  expect([isDuplicateWithinWindow('key 1', 1), isDuplicateWithinWindow('key 0', 1)]).toEqual([true, false]);
});

// The second row has our domain in its path only, which does not make the request ours. In the row
// before the last, the telling words are found among the logged arguments, after a number.
test.each([
  [{ category: 'fetch', data: { url: ours } }, true],
  [{ category: 'xhr', data: { url: 'https://other.example/corvantile.example' } }, false],
  [{ category: 'fetch' }, true],
  [{ category: 'console', level: 'warning' }, false],
  [{ category: 'console', level: 'error', message: 'broken' }, true],
  [{ category: 'console', level: 'fatal', data: { arguments: [1, 'GoogleTag broke'] } }, false],
  [{ category: 'navigation' }, true],
])('the breadcrumb %j is kept: %s', (breadcrumb, isKept) => {
  expect(filterBreadcrumb(breadcrumb)).toBe(isKept ? breadcrumb : null);
});

// An override of 0 is a real rate and not a missing one. '1.5' is out of range and 'abc' is no
// number, so both fall back to the default for their environment.
cases(
  resolveSampleRate,
  [[{ override: '0.5', isProd: true }], 0.5],
  [[{ override: 0, isProd: false }], 0],
  [[{ override: '1.5', isProd: true }], 0.1],
  [[{ override: '', isProd: true, prodRate: 0.2 }], 0.2],
  [[{ override: 'abc', isProd: false }], 1],
);
