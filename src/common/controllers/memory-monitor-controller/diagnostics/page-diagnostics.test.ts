/*
 * Checks how frames are named and how one sample of frames, process metrics and creation counts
 * becomes a diagnosis.
 */
import { expect, test } from 'vitest';
import { frameKey } from './frame-keys';
import { collectDiagnostics } from './page-diagnostics';
import { GB } from './units';

// In the third row the host label has 17 hex digits, and 16 or more become `*`; the name is cut
// from 50 to 40 characters. A `data:` address has an opaque origin, which reads "null".
test.each([
  ['', '', '(initial)'],
  ['about:blank#top', 'frame12', 'about:blank frameN'],
  ['https://0123456789ABCDEF0.ads.test/slot?id=1', 'x'.repeat(50), `https://*.ads.test ${'x'.repeat(40)}`],
  ['data:text/html,', '', 'null'],
  ['no address', 'a', 'invalid a'],
])('the frame at %j named %j has the key %j', (url, name, key) => {
  expect(frameKey(url, name)).toBe(key);
});

// Process 1 is the page's. The blank frame `inner` lives in the advertisement's process 2, and
// process 5 has no metric.
test('tells the frames of the page from those of other processes, and weighs these', () => {
  const frame = (id: string, parentId: string | null, url: string, pid: number) => ({
    id,
    parentId,
    url,
    pid,
    name: '',
  });
  const metric = (pid: number, mb: number) => ({
    pid,
    cpuSeconds: 0,
    privateKB: mb * 1024,
    workingSetKB: 2048,
  });

  const diagnostics = collectDiagnostics(
    {
      now: 5,
      stats: {
        collectedAt: 5,
        usedJSHeapSize: 2 * GB,
        jsHeapSizeLimit: 4 * GB,
        domNodes: 7,
        dataLayerLength: null,
      },
      frames: [
        frame('main', null, 'https://app.test/lol', 1),
        frame('own', 'main', 'about:blank', 1),
        frame('inner', 'ad', 'about:blank', 2),
        frame('ad', 'main', 'https://ads.test/1', 2),
        frame('video', 'main', 'https://video.test/1', 3),
        frame('video2', 'main', 'https://video.test/2', 4),
        frame('unmeasured', 'main', 'https://chat.test', 5),
      ],
      metrics: [metric(1, 0), metric(2, 100), metric(3, 30), metric(4, 12)],
      freeSystemKB: 512 * 1024,
      framesCreatedInProcess: new Map([
        ['about:blank', 4],
        ['https://app.test', 1],
      ]),
    },
    null,
  );

  expect(diagnostics).toEqual({
    collectedAt: 5,
    memory: {
      usedJSHeapMB: 2048,
      jsHeapLimitMB: 4096,
      privateMB: null,
      workingSetMB: 2,
      freeSystemMB: 512,
      domNodesInDocument: 7,
    },
    framesLive: new Map([
      ['https://app.test', 1],
      ['about:blank', 1],
      ['about:blank [oop]', 1],
      ['https://ads.test [oop]', 1],
      ['https://video.test [oop]', 2],
      ['https://chat.test [oop]', 1],
    ]),
    framesInProcess: 2,
    framesRemoved: new Map([
      ['about:blank', 3],
      ['https://app.test', 1],
    ]),
    outOfProcessFramesMB: new Map([
      ['https://ads.test + https://ads.test > about:blank', 100],
      ['https://video.test', 42],
    ]),
    debugger: null,
  });
});
