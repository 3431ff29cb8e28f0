import { EventProp } from '@corvantile/corv-shared/common/types/analytics.types';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { Mixpanel } from '@corvantile/corv-shared/common/utils/mixpanel';
import { mutatePathQueryParams, parseQuery } from '@corvantile/corv-shared/common/utils/query-string';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { CORV_PROTOCOL_NAME } from '@corvantile/corv-shared/desktop/launch';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Logger } from '@corvantile/framework/log-levels';
import { hideAuthQuery } from '../../core/logger/hide-auth-query';
import type { AuthService } from '../../services/auth-service/auth-service.types';

type Dispatcher = Pick<BaseEventBus, 'dispatchEvent'>;

export const LINK_OPTION = '--parameters=';

/** A link's command is its host. */
const DeepLinkingCommands = { AUTH: 'auth', OPEN: 'open' } as const;

function findLink(argv: readonly string[]): string | undefined {
  return argv
    .find((arg) => arg.startsWith(`${LINK_OPTION}${CORV_PROTOCOL_NAME}://`))
    ?.slice(LINK_OPTION.length);
}

export function isDeepLinkLaunch(argv: readonly string[]): boolean {
  return findLink(argv) !== undefined;
}

/**
 * Executes the first link of a command line. An `open` link has been dispatched when this returns its promise.
 * Any web page can make the browser send one, so nothing in it is trusted.
 */
export async function processDeepLinking(
  argv: readonly string[],
  bus: Dispatcher,
  auth: Pick<AuthService, 'finishAuth'>,
  logger: Logger,
): Promise<void> {
  const link = findLink(argv);
  const url = hideAuthQuery(link ?? '');
  logger.info('originalUrl', url);
  if (!link) return;
  logger.info('process deep linking url', { url });

  const parsed = URL.parse(link);
  const command = parsed?.hostname.toLowerCase();
  if (parsed && command === DeepLinkingCommands.AUTH) await finishSignIn(parsed, auth, logger);
  else if (parsed && command === DeepLinkingCommands.OPEN) openInWebApp(parsed.search.slice(1), bus, logger);
  else logger.error('unknown corv protocol communication url: ', { url });
}

async function finishSignIn(link: URL, auth: Pick<AuthService, 'finishAuth'>, logger: Logger): Promise<void> {
  try {
    await auth.finishAuth(link);
  } catch (failure) {
    const error = getErrorMessage(failure);
    Mixpanel.trackEvent('Registration error', { [EventProp.Error]: `can't finish auth process:${error}` });
    logger.error("can't finish auth process", { error });
  }
}

function openInWebApp(queryText: string, bus: Dispatcher, logger: Logger): void {
  if (!queryText) return;
  const query = parseQuery(queryText);
  logger.info('process deep linking query', { query });
  // Where a key is given twice, the first value counts.
  const { returnPath: returnPaths, refresh: refreshes, ...remaining } = query;
  const [returnPath] = [returnPaths].flat();
  const [refresh] = [refreshes].flat();

  if (!returnPath) {
    if (refresh) bus.dispatchEvent(CommonEventBusKeys.WINDOW_RELOAD);
    return;
  }
  const path = mutatePathQueryParams(withOneLeadingSlash(returnPath), remaining);
  if (refresh) return bus.dispatchEvent(CommonEventBusKeys.WINDOW_RELOAD, path);
  logger.info('process deep linking query', { path });
  bus.dispatchEvent(CommonEventBusKeys.ON_NAVIGATE, path);
}

/** A browser takes "//host" and "/\host" for another site, also with tabs or line ends in between. */
function withOneLeadingSlash(path: string): string {
  return `/${path.replace(/^[/\\\t\r\n]+/, '')}`;
}
