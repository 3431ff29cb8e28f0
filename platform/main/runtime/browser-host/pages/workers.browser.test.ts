import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { startHost } from '../testing/host.fixture';

const SCRIPTS = {
  '/dedicated.js': `fetch('/from-dedicated').then(() => (new Worker('/nested.js').onmessage = () => postMessage(0)))`,
  '/nested.js': `fetch('/from-nested').then(() => postMessage(0))`,
  '/shared.js': `onconnect = ({ ports }) => fetch('/from-shared').then(() => ports[0].postMessage(0))`,
  '/service.js': `oninstall = (event) => event.waitUntil(fetch('/from-service'))`,
  '/audio.js': `registerProcessor('silence', class extends AudioWorkletProcessor { process() {} })`,
  '/paint.js': `registerPaint('nothing', class { paint() {} })`,
};

const START_ALL = `Promise.all([
  new Promise((resolve) => (new Worker('/dedicated.js').onmessage = resolve)),
  new Promise((resolve) => (new SharedWorker('/shared.js').port.onmessage = resolve)),
  navigator.serviceWorker.register('/service.js').then(() => navigator.serviceWorker.ready),
  new OfflineAudioContext(1, 1, 48000).audioWorklet.addModule('/audio.js'),
  CSS.paintWorklet.addModule('/paint.js'),
]).then(() => 'started')`;

test('workers and worklets of every kind start, in a frame too, and their requests bear the suffix', async () => {
  const { site, open } = await startHost();
  for (const [path, source] of Object.entries(SCRIPTS))
    site.routes[path] = (response) => response.setHeader('content-type', 'text/javascript').end(source);
  site.routes['/page'] =
    `<script>inFrame = new Promise((resolve) => (onmessage = ({ data }) => resolve(data)))</script>
    <iframe src="${site.foreignOrigin}/frame"></iframe>`;
  site.routes['/frame'] =
    `<script>new Worker('/nested.js').onmessage = () => top.postMessage('started', '*')</script>`;
  const { page } = await open();

  expect([await page.evaluate(START_ALL), await page.evaluate('inFrame')]).toEqual(['started', 'started']);

  expect(site.requests.map(({ url }) => url)).toEqual(
    expect.arrayContaining(['/from-service', '/from-shared']),
  );
  const unmarked = site.requests.filter(
    ({ headers }) => !/Chrome.* test-agent$/.test(headers['user-agent'] ?? ''),
  );
  expect(unmarked.map(({ url }) => url)).toEqual([]);
  expect(await page.evaluate('navigator.userAgentData.toJSON()')).toMatchObject({
    brands: expect.arrayContaining([expect.objectContaining({ brand: 'Chromium' })]),
    platform: expect.stringMatching(/\w/),
  });
});

test("the User-Agent follows the browser's updates", async () => {
  const first = await startHost();
  const current = await (await first.open()).page.evaluate('navigator.userAgent');
  first.app.quit();
  await first.exited;
  const remembered = join(first.app.paths.userData, 'Browser', 'Own User Agent');
  writeFileSync(remembered, readFileSync(remembered, 'utf8').replaceAll(/Chrome\/\d+/g, 'Chrome/99'));

  const { page } = await (await startHost({ appData: first.appData })).open();

  expect(await page.evaluate('navigator.userAgent')).toBe(current);
});
