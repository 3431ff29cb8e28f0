import { mayBeInMatch, type RunningGames } from '@corvantile/common/game-controllers/running-match';
import type { AuthService } from '@corvantile/common/services/auth-service/auth-service.types';
import type { WebAppMail } from '@corvantile/common/services/web-app-mail/web-app-mail';
import type { WindowControl } from '@corvantile/common/services/windows-manager-service/windows-manager-service.types';
import { LiveCompanionOverallStatus as Status } from '@corvantile/corv-shared/common-lol-tft/types/analytics.types';
import { Game } from '@corvantile/corv-shared/common/types/game';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { AppPath } from '@corvantile/corv-shared/common/types/url';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { LcuApiService } from '../client/rest/lcu-api-service.types';
import type { LolLcStatusServiceImpl } from '../live-companion/status/status-service';

const TFT_MAIN_WINDOW = 'CORV_WEB_TFT';

type Windows = Pick<WindowControl, 'getActiveWindow' | 'reveal' | 'changeActiveWindowByGame'>;
type Auth = Pick<AuthService, 'isAuthorized'>;
type Client = Pick<LcuApiService, 'showLeagueClient'>;
type OverallStatus = Pick<LolLcStatusServiceImpl, 'getStatus'>;

/** Brings the app forward when the user opens the game client. */
export class ClientGreeter implements Disposable {
  readonly #bus: BaseEventBus;
  readonly #windows: Windows;
  readonly #auth: Auth;
  readonly #client: Client;
  readonly #status: OverallStatus;
  readonly #games: RunningGames;
  readonly #mail: Pick<WebAppMail, 'dispatchEvent'>;
  #launches: Disposable | undefined;
  /** Settles when the client that was launched last can be asked. */
  #reachable = Promise.withResolvers<void>();

  constructor(
    bus: BaseEventBus,
    windows: Windows,
    auth: Auth,
    client: Client,
    status: OverallStatus,
    games: RunningGames,
    mail: Pick<WebAppMail, 'dispatchEvent'>,
  ) {
    this.#bus = bus;
    this.#windows = windows;
    this.#auth = auth;
    this.#client = client;
    this.#status = status;
    this.#games = games;
    this.#mail = mail;
  }

  start(): void {
    this.#launches = this.#bus.addEventListener(
      DesktopEventBusKeys.GAME_LAUNCHED,
      ({ classId }) => classId === OwGameId.LCU_Launcher && this.#onLauncherStart(),
    );
  }

  /** The client has started, and it can be asked to show its window. */
  onClientReachable(): void {
    this.#reachable.resolve();
  }

  [Symbol.dispose](): void {
    dispose(this.#launches);
  }

  async #onLauncherStart(): Promise<void> {
    this.#reachable = Promise.withResolvers();
    const reachable = this.#reachable.promise;
    const status = await this.#status.getStatus();
    // A client that comes back during a match was not opened by the user.
    if (mayBeInMatch(this.#games)) return;
    const mainWindow = this.#windows.getActiveWindow();
    this.#windows.reveal(mainWindow);
    if (status !== Status.IDLE && status !== Status.GAME_CLIENT_IS_NOT_RUNNING) return;
    // Both games share the client, so its start is no reason to leave TFT's pages.
    if (mainWindow !== TFT_MAIN_WINDOW) await this.#openProfile();
    // Last of all, since it is the client that the user has opened.
    await reachable;
    if (!mayBeInMatch(this.#games)) await this.#client.showLeagueClient();
  }

  async #openProfile(): Promise<void> {
    const isSignedIn = await this.#auth.isAuthorized();
    this.#windows.changeActiveWindowByGame(isSignedIn ? Game.LOL : null);
    if (isSignedIn) this.#mail.dispatchEvent(CommonEventBusKeys.ON_NAVIGATE, AppPath.LOL_PROFILE_ROOT);
  }
}
