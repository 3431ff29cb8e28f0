import { isSameOrigin } from '@corvantile/framework/text/origins';
import type { Desktop } from '@corvantile/platform/runtime/desktop.types';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { AccountService } from '../account-service/account-service.types';
import { openUrlInDefaultBrowser } from '../platform-service/misc.utils';

const logger = getLogger(LoggingCategory.DesktopBridgeService);

/** By the parsed address: `https://sign-in.example.evil.test` begins like `https://sign-in.example` too. */
export function isSignInPage(url: string, authWebUrl: string): boolean {
  return isSameOrigin(url, authWebUrl) && new URL(url).pathname.startsWith(new URL(authWebUrl).pathname);
}

/** Adds the token that signs the browser in; without one the page opens as it is. Never rejects. */
export async function openSignedIn(desktop: Desktop, account: AccountService, url: string): Promise<void> {
  const address = new URL(url);
  try {
    const token = (await account.getRawAccountInfo())?.redirectToken?.srep;
    if (token) address.searchParams.append('srep', token);
  } catch (error) {
    logger.error('unable to get the redirect token', error);
  }
  // Not the failure itself, which may quote the address with the token.
  await openUrlInDefaultBrowser(desktop, address.href).catch(() => logger.error('unable to open', url));
}
