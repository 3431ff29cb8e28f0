import { EventProp } from '@corvantile/corv-shared/common/types/analytics.types';
import { Mixpanel } from '@corvantile/corv-shared/common/utils/mixpanel';
import { CORV_PROTOCOL_NAME } from '@corvantile/corv-shared/desktop/launch';
import type { Logger } from '@corvantile/framework/log-levels';
import type { App } from '@corvantile/platform/runtime/app.types';
import { quoteWindowsArgument } from '@corvantile/platform/system/native/quote-windows-argument';
import type { System } from '@corvantile/platform/system/system.types';
import { LINK_OPTION } from './deep-links';

const SCHEME_KEY = `\\Software\\Classes\\${CORV_PROTOCOL_NAME}`;
const COMMAND_KEY = `${SCHEME_KEY}\\shell\\open\\command`;
const DEFAULT_VALUE = '';

/** Has Windows hand our links to this executable. Done at every start, so a moved app gets them again. */
export async function setupDeepLinking(
  app: App,
  { platform, registry }: System,
  logger: Logger,
): Promise<void> {
  if (platform !== 'win32') return;
  const trackError = (text: string) => Mixpanel.trackEvent('Deeplinking error', { [EventProp.Error]: text });
  try {
    await registry.setRegistryValue('HKCU', SCHEME_KEY, DEFAULT_VALUE, 'URL:  Corvantile Protocol');
    await registry.setRegistryValue('HKCU', SCHEME_KEY, 'URL Protocol', '');
    await registry.setRegistryValue('HKCU', COMMAND_KEY, DEFAULT_VALUE, openCommand(app));
    if ((await registry.getRegistryValue('HKCU', COMMAND_KEY, DEFAULT_VALUE)) !== null) return;
    trackError("Corv protocol value doesn't set in register");
    logger.error("Corv protocol doesn't set in register");
  } catch (failure) {
    const error = (failure instanceof Error && failure.message) || 'Unknown error';
    trackError(error);
    logger.error("Couldn't setup deeplinking", { error });
  }
}

/** Windows puts the link in place of "%1". */
function openCommand({ paths, launchArgs }: App): string {
  return [
    ...[paths.executable, ...launchArgs].map(quoteWindowsArgument),
    '-launchapp',
    quoteWindowsArgument(paths.workingFolder),
    '--origin=urlscheme',
    `${LINK_OPTION}"%1"`,
  ].join(' ');
}
