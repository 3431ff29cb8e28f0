import type { Game } from '@corvantile/corv-shared/common/types/game';
import { getConfig } from '@corvantile/corv-shared/common/utils/config/config';
import { getDesktopBridgeElectron } from '@corvantile/corv-shared/common/utils/desktop-bridge';
import { sanitizeLinkUrl } from '@corvantile/corv-shared/common/utils/links';
import { extractGameFromPath } from '@corvantile/corv-shared/common/utils/url';
import { isWebAddress } from '@corvantile/framework/text/origins';

/** A browser takes "//host" and "/\host" for another site, also with tabs or line ends in between. */
const INSIDE_THE_APP = /^(?:\/(?![\t\r\n]*[/\\])|#|$)/;

/** Whose page a link leads to. An address outside the web app has no game, and is never the same. */
export function resolveLinkGame(link: string, pathname: string): { sameGame: boolean; game: Game | null } {
  const path = sanitizeLinkUrl(link).trim();
  if (!INSIDE_THE_APP.test(path)) return { sameGame: false, game: null };
  const current = extractGameFromPath(pathname);
  const game = path.startsWith('#') ? current : extractGameFromPath(path);
  return { sameGame: game === current, game };
}

export function openGameWindowAndNavigate(game: Game, link: string): void {
  void getDesktopBridgeElectron().changeActiveWindowByGameAndNavigate(game, sanitizeLinkUrl(link));
}

export function openInDefaultBrowser(link: string): void {
  const url = link.startsWith('/') ? getConfig().APP_ORIGIN + link : link;
  if (isWebAddress(url)) void getDesktopBridgeElectron().openURLInDefaultBrowser(url);
}
