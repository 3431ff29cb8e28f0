import { WindowKey } from '@corvantile/corv-shared/desktop/manifest/common-manifest';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import type { AuthService } from '../services/auth-service/auth-service.types';

export interface MainWindow {
  key: string;
  /** Whose pages it shows. */
  game: string | null;
}

/** What a started game brings up. Its pages are of no use to a player who has not signed in. */
export async function mainWindowFor(
  { game, mainWindow }: GameManifest,
  auth: Pick<AuthService, 'isAuthorized'>,
): Promise<MainWindow> {
  const isSignedIn = await auth.isAuthorized();
  return isSignedIn ? { key: mainWindow, game } : { key: WindowKey.CORV_WEB_ROOT, game: null };
}
