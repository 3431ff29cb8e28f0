/*
 * Downloads files from a test site through a running browser and checks what lands in temporary
 * folders. A download passes the page's verdict and is then copied under a free, fitting name.
 * That copy ends some time after the click, so the tests poll the disk.
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { expect, test, vi } from 'vitest';
import { createSystem } from '../../../system/create-system';
import { next, startHost } from '../testing/host.fixture';

test("a click in a stranger's frame saves its file beside one of the same name, or asks for a tab", async () => {
  const folder = tempFolder();
  writeFileSync(join(folder, 'notes.txt'), 'earlier');
  const { site, open } = await startHost({ env: { XDG_DOWNLOAD_DIR: folder } });
  site.routes['/page'] = `<iframe src="${site.foreignOrigin}/frame"></iframe>`;
  // The link fills the frame, so a click at 50,50 hits it. The request for /drawn comes two
  // animation frames later and tells the test that the frame can be clicked.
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
  // The name notes.txt is taken, so the exclusive copy fails with EEXIST and the next round tries
  // the addition " (1)".
  await expect.poll(() => readFileSync(join(folder, 'notes (1).txt'), 'utf8')).toBe('later');
  const [asked] = await Promise.all([next(page, 'new-window'), click('middle')]);

  expect(asked).toEqual([`${site.foreignOrigin}/notes.txt`]);
  // The middle click has only asked for a window and added no third file.
  expect(readdirSync(folder).sort()).toEqual(['notes (1).txt', 'notes.txt']);
});

test('a file goes where Windows keeps the downloads, or else into the home folder, under a name that fits', async () => {
  const [home, moved] = [tempFolder(), tempFolder()];
  vi.stubEnv('HOME', home);
  const system = createSystem();
  let folder = moved;
  // The folder is asked for at the end of each download, so assigning the variable later redirects
  // the next one.
  const native = { ...system.native, downloadsFolder: () => folder };
  // Without a locale the browser gives a file with such a name another one.
  const env = { XDG_DOWNLOAD_DIR: '', LC_ALL: 'C.UTF-8' };
  const { site, open } = await startHost({ system: { ...system, native }, env });
  site.routes['/clip'] = (response) => response.setHeader('content-disposition', 'attachment').end('clip');
  const { page } = await open();
  const save = () =>
    page.evaluate(
      `Object.assign(document.createElement('a'), { href: '/clip', download: '${'ä'.repeat(200)}.mp4' }).click()`,
    );
  // Counted in bytes: 125 letters of two bytes and four for the ending make 254, and one more
  // letter would make 256, above the limit of 255.
  const shortened = `${'ä'.repeat(125)}.mp4`;

  await save();
  await expect.poll(() => readdirSync(moved)).toEqual([shortened]);
  // This path leads through a regular file, so creating the folder fails and the copy falls back
  // to Downloads in the home folder.
  folder = join(moved, shortened, 'on a drive that is away');
  await save();
  await expect.poll(() => readdirSync(home)).toContain('Downloads');
  await expect.poll(() => readdirSync(join(home, 'Downloads'))).toEqual([shortened]);
});
