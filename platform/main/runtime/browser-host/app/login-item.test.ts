/*
 * Checks against a scripted system that the login item is written, recognised and removed on
 * Windows, and refused elsewhere.
 */
import { expect, test } from 'vitest';
import { ScriptedSystem } from '../../../system/scripted/scripted-system';
import { setLoginItem, willLaunchAtLogin } from './login-item';

const item = { name: 'Corvantile', path: 'C:\\Program Files\\Corvantile.exe', args: ['--autostart'] };

test('the item is set and removed on Windows, and one of another installation does not count', async () => {
  const system = new ScriptedSystem('win32');
  // Removing an item that was never set succeeds too, because the value is looked up before it is
  // deleted.
  expect(await setLoginItem(system, item, false)).toBe('done');

  await setLoginItem(system, item, true);
  expect(
    await system.registry.getRegistryValue(
      'HKCU',
      '\\Software\\Microsoft\\Windows\\CurrentVersion\\Run',
      item.name,
    ),
  ).toBe('"C:\\Program Files\\Corvantile.exe" "--autostart"');
  // Both queries use the same name, so only the path within the stored command line makes the
  // second one false.
  expect([
    await willLaunchAtLogin(system, item),
    await willLaunchAtLogin(system, { ...item, path: 'D:\\C.exe' }),
  ]).toEqual([true, false]);

  await setLoginItem(system, item, false);
  expect(await willLaunchAtLogin(system, item)).toBe(false);
});

test('elsewhere it is unsupported, and stays off', async () => {
  const system = new ScriptedSystem('linux');
  // The elements are evaluated in order, so the query runs after the attempt to set.
  expect([await setLoginItem(system, item, true), await willLaunchAtLogin(system, item)]).toEqual([
    'unsupported',
    false,
  ]);
});
