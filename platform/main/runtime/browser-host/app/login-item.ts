import { quoteWindowsArgument } from '../../../system/native/quote-windows-argument';
import type { System } from '../../../system/system.types';
import type { LoginItem } from '../../app.types';
import type { Outcome } from '../../outcome';

const RUN_KEY = '\\Software\\Microsoft\\Windows\\CurrentVersion\\Run';

function commandLineOf({ path, args }: LoginItem): string {
  return [`"${path}"`, ...args.map(quoteWindowsArgument)].join(' ');
}

export async function willLaunchAtLogin({ registry }: System, item: LoginItem): Promise<boolean> {
  return (await registry.getRegistryValue('HKCU', RUN_KEY, item.name)) === commandLineOf(item);
}

export async function setLoginItem(
  { platform, registry }: System,
  item: LoginItem,
  openAtLogin: boolean,
): Promise<Outcome> {
  if (platform !== 'win32') return 'unsupported';
  if (openAtLogin) {
    await registry.setRegistryValue('HKCU', RUN_KEY, item.name, commandLineOf(item));
  } else if ((await registry.getRegistryValue('HKCU', RUN_KEY, item.name)) !== null) {
    await registry.deleteRegistryValue('HKCU', RUN_KEY, item.name);
  }
  return 'done';
}
