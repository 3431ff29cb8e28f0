/*
 * Starts the app at login through a value in the current user's Run key, named after the item.
 * Setting writes the whole command line and reading compares with it, so both must build it with
 * `commandLineOf`. A second key holds the user's own switch, which can turn a matching item off
 * and is cleared by every set or removal on Windows.
 */
import { quoteWindowsArgument } from '../../../system/native/quote-windows-argument';
import type { System } from '../../../system/system.types';
import type { LoginItem } from '../../app.types';
import type { Outcome } from '../../outcome';

const RUN_KEY = '\\Software\\Microsoft\\Windows\\CurrentVersion\\Run';
/** Where Windows notes that the user switched an item off in its own list: bytes, of which the first is then odd. */
const APPROVED_KEY = '\\Software\\Microsoft\\Windows\\CurrentVersion\\Explorer\\StartupApproved\\Run';

function commandLineOf({ path, args }: LoginItem): string {
  return [`"${path}"`, ...args.map(quoteWindowsArgument)].join(' ');
}

export async function willLaunchAtLogin({ registry }: System, item: LoginItem): Promise<boolean> {
  if (registry.readText('HKCU', RUN_KEY, item.name) !== commandLineOf(item)) return false;
  // A missing mark counts as 0, which is even and means on. A first byte of 2 also gives true, and
  // 3 gives false.
  const [approval = 0] = registry.readBytes('HKCU', APPROVED_KEY, item.name) ?? [];
  return approval % 2 === 0;
}

export async function setLoginItem(
  { platform, registry }: System,
  item: LoginItem,
  openAtLogin: boolean,
): Promise<Outcome> {
  if (platform !== 'win32') return 'unsupported';
  if (openAtLogin) await registry.setRegistryValue('HKCU', RUN_KEY, item.name, commandLineOf(item));
  else if (registry.readText('HKCU', RUN_KEY, item.name) !== null)
    await registry.deleteRegistryValue('HKCU', RUN_KEY, item.name);
  // A mark left from earlier would make a newly set item still read as off.
  if (registry.readBytes('HKCU', APPROVED_KEY, item.name) !== null)
    await registry.deleteRegistryValue('HKCU', APPROVED_KEY, item.name);
  return 'done';
}
