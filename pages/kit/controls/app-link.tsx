import { getConfig } from '@corvantile/corv-shared/common/utils/config/config';
import { localizeAppLink } from '@corvantile/corv-shared/common/utils/url';
import type { ComponentProps, MouseEvent } from 'react';
import { openGameWindowAndNavigate, openInDefaultBrowser, resolveLinkGame } from './link-target';

/** An overlay page has one place only. It belongs to no game, so a game's page opens in the main window. */
const PAGE_PATH = '/';

export interface AppLinkProps extends Omit<ComponentProps<'a'>, 'href'> {
  /** A path of the web app, or an address. */
  to: string;
  /** Opens in the default browser, even as a path. */
  isExternal?: boolean;
}

/** A link that never leads the overlay's own window away. An `onClick` that prevents the default stops it. */
export function AppLink({ to, isExternal, onClick, ...props }: AppLinkProps) {
  const link = localizeAppLink(to);

  function follow(event: MouseEvent<HTMLAnchorElement>): void {
    onClick?.(event);
    if (!getConfig().IS_DESKTOP || event.defaultPrevented) return;
    event.preventDefault();
    const { sameGame, game } = resolveLinkGame(link, PAGE_PATH);
    if (isExternal || props.target === '_blank' || (!game && !link.startsWith('#'))) {
      event.stopPropagation();
      openInDefaultBrowser(link);
    } else if (game && !sameGame) {
      openGameWindowAndNavigate(game, link);
    }
  }

  return (
    <a
      href={link}
      draggable={false}
      onClick={follow}
      onAuxClick={(event) => event.preventDefault()}
      {...props}
    />
  );
}
