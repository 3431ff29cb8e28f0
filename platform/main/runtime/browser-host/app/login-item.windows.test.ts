/*
 * Works on the real registry of the current user, to check that the mark of a switched-off item is
 * understood and cleared.
 */
import assert from 'node:assert/strict';
import { randomUUID } from 'node:crypto';
import { test } from 'node:test';
import { createSystem } from '../../../system/create-system';
import { setLoginItem, willLaunchAtLogin } from './login-item';

const APPROVED = 'HKCU\\Software\\Microsoft\\Windows\\CurrentVersion\\Explorer\\StartupApproved\\Run';

void test('an item that the user switched off in Windows reads as off, and can be switched on again', async (t) => {
  const system = createSystem();
  // The random name keeps the test away from the item of an installed app.
  const item = {
    name: `Corvantile ${randomUUID()}`,
    path: 'C:\\Users\\Łuka 大\\Corvantile.exe',
    args: ['--autostart'],
  };
  const mark = (bytes: string) =>
    system.programs.run('REG', ['ADD', APPROVED, '/v', item.name, '/t', 'REG_BINARY', '/d', bytes, '/f'], {
      timeoutMs: 30_000,
    });
  // Registered before the first write, so that a failed assertion leaves neither registry value
  // behind.
  t.after(() => setLoginItem(system, item, false));

  await setLoginItem(system, item, true);
  await mark('020000000000000000000000');
  assert.equal(await willLaunchAtLogin(system, item), true);
  // The first byte is now 3, so the item is off although its Run value still matches.
  await mark('03000000A0B1C2D3E4F5DA01');
  assert.equal(await willLaunchAtLogin(system, item), false);
  await setLoginItem(system, item, true);
  assert.equal(await willLaunchAtLogin(system, item), true);
});
