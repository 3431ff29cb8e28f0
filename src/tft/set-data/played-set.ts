import { LastAnswer } from '@corvantile/common/core/data-loaders/last-answer';
import type { GameManagerService } from '@corvantile/common/services/game-manager-service/game-manager-service.types';
import {
  type GqlApiService,
  GqlConnectionType,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Clock } from '@corvantile/framework/time/clock';
import type { TftOverlayGameSetMappingQuery } from '@corvantile/game-tft/api/static/operations.generated';
import type { TftGameSetInputs } from '@corvantile/game-tft/client/client-state';
import { TftEventBusKeys } from '@corvantile/game-tft/events';
import { genTeamCompsListPath } from '@corvantile/game-tft/format/paths';
import { GameSet } from '@corvantile/game-tft/types/game-set';
import { fetchTftOverlayGameSetData } from '../api/requests';
import { isTftGameId } from '../client/provider';
import { getLogger, TftLoggingCategory } from '../logging';
import { chooseGameSet } from './choose-game-set';
import type { SetDataSettings } from './data-service.types';

const logger = getLogger(TftLoggingCategory.TftDynamicDataService);

type Games = Pick<GameManagerService, 'getRunningGames'>;

/** The set that is being played, as the content store tells it for a version and a queue. */
export class PlayedSet {
  readonly #bus: BaseEventBus;
  readonly #gql: GqlApiService;
  readonly #settings: Pick<SetDataSettings, 'getCurrentDefaultSet' | 'setCurrentDefaultSet'>;
  readonly #clock: Clock;
  readonly #games: Games;
  readonly #mapping: LastAnswer<TftOverlayGameSetMappingQuery>;
  /** What the latest request named. */
  #inputs: TftGameSetInputs = { gameVersion: null, queueId: null };
  #isChosen = false;
  #gameSet: GameSet | null = null;

  constructor(
    bus: BaseEventBus,
    gql: GqlApiService,
    settings: Pick<SetDataSettings, 'getCurrentDefaultSet' | 'setCurrentDefaultSet'>,
    clock: Clock,
    games: Games,
  ) {
    this.#bus = bus;
    this.#gql = gql;
    this.#settings = settings;
    this.#clock = clock;
    this.#games = games;
    this.#mapping = new LastAnswer(clock);
  }

  /** Null until one has been chosen, and for one that is newer than the app. */
  get gameSet(): GameSet | null {
    return this.#gameSet;
  }

  /** The set stays until `choose` has an answer for these inputs. */
  reconsider(inputs: TftGameSetInputs): void {
    this.#inputs = inputs;
    this.#isChosen = false;
  }

  /** Asks the content store unless it has answered since `reconsider`. Rejects when it does not answer. */
  async choose(isCurrent: () => boolean): Promise<void> {
    if (this.#isChosen) return;
    const connection = await this.#gql.getConnection(GqlConnectionType.TFT_GQL_STATIC_DATA_CONNECTION);
    const answer = await this.#mapping.ask('', () => fetchTftOverlayGameSetData(this.#clock, connection));
    if (!isCurrent()) return;
    // By the latest inputs, which need not be this request's: the player may have changed the queue since.
    const { name, isOverride } = chooseGameSet(
      answer,
      this.#inputs,
      this.#clock.now(),
      this.#isOnTestServer(),
    );
    this.#isChosen = true;
    this.#set(name ?? this.#settings.getCurrentDefaultSet(), name !== null && !isOverride);
  }

  #isOnTestServer(): boolean {
    const running = this.#games.getRunningGames().filter(({ classId }) => isTftGameId(classId));
    return running.length > 0 && running.every(({ classId }) => classId === OwGameId.TFT_UNREAL_PBE);
  }

  #set(name: string, isNewDefault: boolean): void {
    const previous = this.#gameSet;
    const gameSet = (this.#gameSet = validateStrEnumValue(GameSet, name));
    if (!gameSet)
      return logger.warn(
        `the game plays ${name}, which is newer than this app: there is nothing to load for it`,
      );
    if (isNewDefault) this.#settings.setCurrentDefaultSet(gameSet);
    this.#bus.dispatchEvent(TftEventBusKeys.TFT_GAME_SET_CHANGED, gameSet);
    if (previous && previous !== gameSet)
      this.#bus.dispatchEvent(CommonEventBusKeys.ON_NAVIGATE, genTeamCompsListPath(gameSet));
  }
}
