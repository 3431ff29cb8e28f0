import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { expect, test } from 'vitest';
import { next, startHost } from '../testing/host.fixture';

test("a click in a stranger's frame saves its file beside one of the same name, or asks for a tab", async () => {
  const folder = tempFolder();
  writeFileSync(join(folder, 'notes.txt'), 'earlier');
  const { site, open } = await startHost({ env: { XDG_DOWNLOAD_DIR: folder } });
  site.routes['/page'] = `<iframe src="${site.foreignOrigin}/frame"></iframe>`;
  site.routes['/frame'] = `<a href="/notes.txt" style="position: fixed; inset: 0"></a>
    <script>requestAnimationFrame(() => requestAnimationFrame(() => fetch('/drawn')))</script>`;
  site.routes['/notes.txt'] = (response) =>
    response.setHeader('content-disposition', 'attachment').end('later');
  const { page } = await open();
  await expect.poll(() => site.requests.map(({ url }) => url)).toContain('/drawn');
  await page.debugger.attach();
  const click = async (button: string) => {
    for (const type of ['mousePressed', 'mouseReleased'])
      await page.debugger.send('Input.dispatchMouseEvent', { type, x: 50, y: 50, button, clickCount: 1 });
  };

  await click('left');
  await expect.poll(() => readFileSync(join(folder, 'notes (1).txt'), 'utf8')).toBe('later');
  const [asked] = await Promise.all([next(page, 'new-window'), click('middle')]);

  expect(asked).toEqual([`${site.foreignOrigin}/notes.txt`]);
  expect(readdirSync(folder).sort()).toEqual(['notes (1).txt', 'notes.txt']);
});
