/*
 * Covers two moments in the opening of a window: the app's sudden death, and the wait for a slow
 * page. The first test runs a small program in a Node process of its own, which kills itself, and
 * then launches a browser on the same profile. The second reads colours straight from the virtual
 * screen's memory.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { dispose } from '@corvantile/framework/disposable';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { startVirtualScreen } from '@corvantile/tools/setup/virtual-screen';
import { describe, expect, onTestFinished, test } from 'vitest';
import { Browser } from '../browser/browser';
import { startHost } from '../testing/host.fixture';
import { startScreen } from '../testing/screen.fixture';

const BROWSER_MODULE = new URL('../browser/browser.ts', import.meta.url).href;
/**
 * With -e there is no script path, so argv[1] is already the module's address and argv[2] the
 * settings. The kill comes one timer turn after openWindow(), and SIGKILL leaves no chance to
 * clean up.
 */
const OPEN_AND_DIE = `
  const { Browser } = await import(process.argv[1]);
  const browser = await Browser.launch(JSON.parse(process.argv[2]));
  browser.openWindow();
  setTimeout(() => process.kill(process.pid, 'SIGKILL'));
`;

describe.runIf(process.platform === 'linux')('on a screen', () => {
  test('an app that is killed while it opens a window leaves no browser in the way of its next start', async () => {
    const settings = {
      env: { ...process.env, ...(await startScreen()) },
      profileFolder: tempFolder(),
      userAgentSuffix: '',
      hardwareAcceleration: false,
      headlessScreens: undefined,
      switches: {},
    };
    const args = ['--import', 'tsx', '--input-type=module', '-e', OPEN_AND_DIE];
    const app = spawn(process.execPath, [...args, BROWSER_MODULE, JSON.stringify(settings)]);
    expect(await once(app, 'exit')).toEqual([null, 'SIGKILL']);

    // Same settings, same profile folder: a browser left over from the killed app would still be
    // holding it.
    await (await Browser.launch(settings)).close();
  });

  test('a window is dark while its page waits for the server or for its styles', async () => {
    const folder = tempFolder();
    const [width, height] = [1600, 900];
    const screen = await startVirtualScreen({ width, height }, ['-fbdir', folder]);
    onTestFinished(() => dispose(screen));
    const { site, create } = await startHost({ env: { DISPLAY: screen.display, CORVANTILE_HEADLESS: '' } });
    // A handler that does nothing leaves the request open, so neither page gets any further.
    site.routes['/silent'] = site.routes['/styles'] = () => {};
    site.routes['/unstyled'] = '<link rel="stylesheet" href="/styles">';
    for (const [x, path] of ['/silent', '/unstyled'].entries()) {
      const window = create({ position: { x: x * 800, y: 100 } });
      window.show();
      window.page.load(site.origin + path).catch(() => {});
    }

    const colors = () => {
      // The file starts with a header of its own, so the pixels are counted from the end: 4 × 1600
      // × 900 = 5,760,000 bytes.
      const pixels = readFileSync(join(folder, 'Xvfb_screen0')).subarray(-4 * width * height);
      // Both points lie in row 300, each 300 pixels from its window's left edge. The bytes run
      // blue, green, red, so reading three as little-endian gives the usual order, such as 12121f.
      return [300, 1100].map((x) => pixels.readUIntLE(4 * (300 * width + x), 3).toString(16));
    };
    // The second is the browser's own.
    await expect.poll(colors).toEqual(['12121f', expect.stringMatching(/^([2-5].){3}$/)]);
  });
});
