/*
 * Turns the challenge messages on the event bus into backend mutations and feeds the answers into
 * the live companion's state. A table pairs each message with its request and its merge, and a
 * single method carries out every row: connection, request, then a state change if the answer
 * holds a challenge. The messages are listened to only once onGameStarted has been called.
 */
import { BaseGameController } from '@corvantile/common/game-controllers/base-game-controller';
import {
  type GqlApiService,
  GqlConnectionType,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { EventKey } from '@corvantile/framework/keys';
import type { LolPlayerChallengeFragment } from '@corvantile/game-lol/api/dynamic/operations.generated';
import { LOL_IPC_MESSAGE as Message } from '@corvantile/game-lol/types/ipc-messages';
import * as requests from '../../api/challenge-requests';
import type { Connection, RequestClock } from '../../api/request-kinds';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { LolLiveCompanionService } from '../live-companion-service.types';
import {
  type ChallengeMerge,
  connectActivateChallenge,
  connectCancelChallenge,
  connectChallenge,
} from './active-challenges';

const logger = getLogger(LolLoggingCategory.LolChallengeController);

type Companion = Pick<LolLiveCompanionService, 'applyChange'>;
type Name = 'pause' | 'acknowledge' | 'activate' | 'cancel' | 'restart' | 'resume';
/**
 * The challenge sits under the name of its action, as in lol.challenges.pause. Null or a gap at
 * any level means that there is nothing to merge.
 */
type Answer = {
  lol: Nullable<{ challenges: Nullable<Partial<Record<Name, LolPlayerChallengeFragment | null>>> }>;
};

/**
 * The name is also the key by which the answer is read, so it must be the field that the row's
 * mutation fills.
 */
type Action = [
  name: Name,
  message: EventKey<[id: string]>,
  request: (clock: RequestClock, connection: Connection, variables: { id: string }) => Promise<Answer | null>,
  merge: ChallengeMerge,
];

/**
 * Four actions swap a challenge for its new version by id, activation replaces the whole list, and
 * cancelling takes the challenge out. The merges share one type, so the compiler does not notice a
 * wrong one.
 */
const ACTIONS: readonly Action[] = [
  ['pause', Message.LOL_LC_CHALLENGE_PAUSE, requests.pauseChallengeMutationRequest, connectChallenge],
  [
    'acknowledge',
    Message.LOL_LC_CHALLENGE_ACKNOWLEDGE,
    requests.acknowledgeChallengeMutationRequest,
    connectChallenge,
  ],
  [
    'activate',
    Message.LOL_LC_CHALLENGE_ACTIVATE,
    requests.activateChallengeMutationRequest,
    connectActivateChallenge,
  ],
  [
    'cancel',
    Message.LOL_LC_CHALLENGE_CANCEL,
    requests.cancelChallengeMutationRequest,
    connectCancelChallenge,
  ],
  ['restart', Message.LOL_LC_CHALLENGE_RESTART, requests.restartChallengeMutationRequest, connectChallenge],
  ['resume', Message.LOL_LC_CHALLENGE_RESUME, requests.resumeChallengeMutationRequest, connectChallenge],
];

/** Takes what the player does with a challenge to the backend, and its answer into the live companion's state. */
export class LolChallengeControllerImpl extends BaseGameController {
  readonly #gql: GqlApiService;
  readonly #companion: Companion;
  readonly #clock: RequestClock;

  constructor(bus: BaseEventBus, gql: GqlApiService, companion: Companion, clock: RequestClock) {
    super(bus);
    this.#gql = gql;
    this.#companion = companion;
    this.#clock = clock;
  }

  async onGameStarted(): Promise<void> {
    for (const action of ACTIONS) this.subscriptions.listen(action[1], (id) => this.#carryOut(action, id));
  }

  /**
   * Errors are caught and logged here, so a failed action leaves the state as it was and the
   * listener's promise does not reject for it.
   */
  async #carryOut([name, , request, merge]: Action, id: string): Promise<void> {
    try {
      const connection = await this.#gql.getConnection(GqlConnectionType.LOL_GQL_DYNAMIC_DATA_CONNECTION);
      logger.info(`LC STATE ${name} challenge`, { id });
      const challenge = (await request(this.#clock, connection, { id }))?.lol?.challenges?.[name];
      // The merge is handed over as a function, so it works on the state that applyChange passes
      // in and not on one remembered from before the request.
      if (challenge) this.#companion.applyChange((state) => merge(state, challenge));
    } catch (error) {
      logger.error(`Error occurred while try to ${name} challenge`, error);
    }
  }
}
