import assert from 'node:assert/strict';
import { randomUUID } from 'node:crypto';
import { mkdirSync, readFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { test } from 'node:test';
import { folderFor, until } from '@corvantile/testing/windows/helpers';
import { createSystem } from '../../../system/create-system';
import { quoteWindowsArgument } from '../../../system/native/quote-windows-argument';
import { loadKoffi, win32 } from '../../../system/native/win32';
import type { RunningProgram } from '../../../system/programs/programs.types';
import { chooseFolder, openExternal } from './desktop-programs';

const system = createSystem();
// Under Wine it names no drive, and what a link starts may run on another one.
process.env.NODE_PATH &&= resolve(process.env.NODE_PATH);
const beside = (name: string) => join(import.meta.dirname, name);
const [WM_SETTEXT, WM_COMMAND, IDOK, IDCANCEL] = [0xc, 0x111, 1, 2];
const WINE_NAME_FIELD = 1152;

void test("a link's program is told to show itself", async (t) => {
  // Wine does not see the links of the current user.
  const [hive, scheme] = [process.env.WINEPREFIX ? 'HKLM' : 'HKCU', `corvantile-test-${randomUUID()}`];
  const key = `${hive}\\Software\\Classes\\${scheme}`;
  const reg = (...args: string[]) => system.programs.run('REG', [...args, '/f'], { timeoutMs: 30_000 });
  const report = join(folderFor(t), 'report.json');
  const command = [process.execPath, beside('link-program.windows.fixture.mjs'), report, '%1'];
  await reg('ADD', key, '/v', 'URL Protocol', '/d', '');
  t.after(() => reg('DELETE', key));
  await reg('ADD', `${key}\\shell\\open\\command`, '/ve', '/d', command.map(quoteWindowsArgument).join(' '));

  await openExternal(system, `${scheme}://sign-in?a=1&b=%20`);
  const read = () => {
    try {
      return JSON.parse(readFileSync(report, 'utf8')) as unknown;
    } catch {
      return undefined;
    }
  };
  await until(read);
  assert.deepEqual(read(), { link: `${scheme}://sign-in?a=1&b=%20`, isHidden: false });
});

async function openDialog(initialPath: string) {
  let dialog: RunningProgram | undefined;
  const programs: typeof system.programs = {
    ...system.programs,
    startScript: (_script, ...rest) =>
      (dialog = system.programs.startScript(beside('folder-dialog-script.windows.fixture.mjs'), ...rest)),
  };
  const chosen = chooseFolder({ platform: 'win32', programs }, '', initialPath);
  // It finds only what is visible.
  const window = () => system.native.findWindowByPid(dialog!.pid!);
  await until(window);
  return {
    window: window(),
    press: (button: number) => void win32().PostMessageW(window(), WM_COMMAND, button, 0),
    chosen,
  };
}

void test('a cancelled folder dialog gives no folder', async (t) => {
  const { press, chosen } = await openDialog(folderFor(t));
  press(IDCANCEL);
  assert.deepEqual(await chosen, []);
});

void test('the folder dialog gives a folder of any name', { skip: !process.env.WINEPREFIX }, async (t) => {
  const folder = join(folderFor(t), 'Jörg Łuka 大');
  mkdirSync(folder);
  const { window, press, chosen } = await openDialog('C:\\no such folder');
  const user32 = loadKoffi().load('user32.dll');
  const nameField = user32.func('HANDLE GetDlgItem(HANDLE, int)')(window, WINE_NAME_FIELD) as number;
  user32.func('intptr_t SendMessageW(HANDLE, uint32_t, uintptr_t, str16)')(nameField, WM_SETTEXT, 0, folder);
  press(IDOK);
  assert.deepEqual(await chosen, [folder]);
});
