import type { LocalApiCredentials } from '@corvantile/common/core/local-api/local-api-credentials';
import { secretCommandLineOf } from '@corvantile/common/services/game-manager-service/launch-report';
import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import { Generation } from '@corvantile/framework/async/generation';
import type { System } from '@corvantile/platform/system/system.types';
import { getLogger, LolLoggingCategory } from '../logging';
import { extractLcuCredentials } from './credentials/lcu-credentials';
import type { LcuApiService } from './rest/lcu-api-service.types';
import type { LcuSocketService } from './socket/lcu-socket-service.types';
import type { LcuStateServiceImpl } from './state/lcu-state-service';

const logger = getLogger(LolLoggingCategory.LolLauncherController);

type Api = Pick<LcuApiService, 'setConnectionInfo' | 'resetConnectionInfo'>;
type Socket = Pick<LcuSocketService, 'start' | 'stop' | 'isConnected' | 'isConnecting'>;
type State = Pick<LcuStateServiceImpl, 'init' | 'reset'>;

/** Opens and closes the REST API, the client state and the socket together, in the order that they need. */
export class ClientConnection {
  readonly #api: Api;
  readonly #state: State;
  readonly #socket: Socket;
  readonly #system: Pick<System, 'gameFiles'>;
  readonly #attempts = new Generation();
  #credentials: LocalApiCredentials | undefined;

  constructor(api: Api, state: State, socket: Socket, system: Pick<System, 'gameFiles'>) {
    this.#api = api;
    this.#state = state;
    this.#socket = socket;
    this.#system = system;
  }

  get isOpen(): boolean {
    return this.#socket.isConnected();
  }

  get hasSocket(): boolean {
    return this.isOpen || this.#socket.isConnecting();
  }

  /** Whether these lead to the very run of the client that is followed, be its socket open or lost. */
  isFollowing(credentials: LocalApiCredentials): boolean {
    return isDeepEqual(credentials, this.#credentials);
  }

  async findCredentials(event: GameLaunchedEvent): Promise<LocalApiCredentials | null> {
    const credentials = await extractLcuCredentials(
      this.#system.gameFiles,
      event.path,
      secretCommandLineOf(event),
    );
    if (credentials) logger.info('credits successfully got');
    else logger.warn("can't start: there is no credentials to connect to lcu", { classId: event.classId });
    return credentials;
  }

  /** The socket tells only of changes, so it opens once the state is there that they apply to. */
  async open(credentials: LocalApiCredentials): Promise<void> {
    const isWanted = this.#attempts.next();
    this.#credentials = credentials;
    this.#api.setConnectionInfo(credentials);
    await this.#state.init();
    if (isWanted()) this.#socket.start(credentials);
  }

  /** For a client that has gone: nothing more is asked of it, so an `open` that is under way ends soon. */
  abandon(): void {
    this.#attempts.next();
    this.#credentials = undefined;
    this.#api.resetConnectionInfo();
  }

  close(): void {
    this.#state.reset();
    this.abandon();
    this.#socket.stop();
  }
}
