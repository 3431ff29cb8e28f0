/*
 * Runs a real browser against a test site to see which User-Agent its requests and pages show. The
 * first test starts workers and worklets and inspects the headers that the site received. The
 * second counts browser starts through a wrapper script, over two runs that share one data folder.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { expect, test } from 'vitest';
import { findBrowser } from '../browser/find-browser';
import { USER_AGENT_FILE } from '../browser/user-agent';
import { startHost } from '../testing/host.fixture';

/**
 * Each worker reports only after its own fetch, and the dedicated one also waits for its nested
 * worker, so one message vouches for both.
 */
const SCRIPTS = {
  '/dedicated.js': `fetch('/from-dedicated').then(() => (new Worker('/nested.js').onmessage = () => postMessage(0)))`,
  '/nested.js': `fetch('/from-nested').then(() => postMessage(0))`,
  '/shared.js': `onconnect = ({ ports }) => fetch('/from-shared').then(() => ports[0].postMessage(0))`,
  '/service.js': `oninstall = (event) => event.waitUntil(fetch('/from-service'))`,
  '/audio.js': `registerProcessor('silence', class extends AudioWorkletProcessor { process() {} })`,
  '/paint.js': `registerPaint('nothing', class { paint() {} })`,
};

/**
 * A service worker is ready only once its install is over, and that waits for the fetch.
 */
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
  // The listener stands before the frame, so the frame's message cannot be missed. The undeclared
  // name becomes a global that a later evaluate can read.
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
  // A request without the header counts as unmarked. Comparing the URLs makes a failure name the
  // culprits.
  const unmarked = site.requests.filter(
    ({ headers }) => !/Chrome.* test-agent$/.test(headers['user-agent'] ?? ''),
  );
  expect(unmarked.map(({ url }) => url)).toEqual([]);
  expect(await page.evaluate('navigator.userAgentData.toJSON()')).toMatchObject({
    brands: expect.arrayContaining([expect.objectContaining({ brand: 'Chromium' })]),
    platform: expect.stringMatching(/\w/),
  });
});

test("the User-Agent is asked for once, serves both browsers, and follows the browser's updates", async () => {
  const [appData, browser] = [tempFolder(), join(tempFolder(), 'browser')];
  // Every start appends one newline to a file beside the script, so the length of that file is the
  // number of starts.
  const script = `#!/bin/sh\necho >> "$0.starts"\nexec "${findBrowser()}" "$@"\n`;
  writeFileSync(browser, script, { mode: 0o755 });
  async function run() {
    writeFileSync(`${browser}.starts`, '');
    const host = await startHost({ appData, env: { CORVANTILE_BROWSER: browser } });
    const pages = [(await host.open()).page, host.createOffscreen().page];
    await pages[1]!.load(host.site.origin);
    const texts = await Promise.all(pages.map((page) => page.evaluate('navigator.userAgent')));
    // The count and the remembered file are read only once the host has exited.
    host.app.quit();
    await host.exited;
    const file = join(host.app.paths.userData, USER_AGENT_FILE);
    return { texts, file, starts: readFileSync(`${browser}.starts`).length };
  }

  const { texts, file, starts } = await run();
  // One start asks for the User-Agent and one goes to each of the two browsers, which makes three.
  expect([texts, starts]).toEqual([[expect.stringMatching(/ Chrome\/.* test-agent$/), texts[0]], 3]);

  const remembered = readFileSync(file, 'utf8');
  const { majorVersion } = JSON.parse(remembered) as { majorVersion: string };
  // Alters the version only after a quote or "Chrome/": with 120, "120" and Chrome/120.0 become
  // "99" and Chrome/99.0, while 1200 stays.
  writeFileSync(file, remembered.replaceAll(new RegExp(`(?<="|Chrome/)${majorVersion}\\b`, 'g'), '99'));
  // The same texts and a third start show that the browser was asked again and the altered version
  // was not used.
  expect(await run()).toMatchObject({ texts, starts: 3 });
});
