/*
 * Asks the backend to refresh a player's profile, then waits on a document until its status
 * changes and sends that status out as an event. The public method lets one attempt per Riot ID
 * run at a time. An attempt goes through fixed steps: parse the ID, send the request, take the
 * connection details from the answer, wait for the document. A failure at any of them is logged
 * and ends the attempt without an event.
 */
import type { DocumentStoreService } from '@corvantile/common/services/document-store-service/document-store-service.types';
import {
  type GqlApiService,
  GqlConnectionType,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import type { Region } from '@corvantile/corv-shared/common/types/globalTypes';
import { parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { InFlight } from '@corvantile/framework/async/in-flight';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { LoLProfileSource } from '@corvantile/game-lol/api/dynamic/enums.generated';
import {
  type LolProfileInput,
  RefreshProfilesGql,
} from '@corvantile/game-lol/api/dynamic/operations.generated';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { getLogger, LolLoggingCategory } from '../../logging';

const logger = getLogger(LolLoggingCategory.LolLcSummonerSubscriptionService);

type Documents = Pick<DocumentStoreService, 'firestoreWaitForDocStatusChange'>;

/** Has the backend bring a player's profile up to date, and tells with `LOL_PROFILE_UPDATE` how that went. */
export class LolProfileRefreshServiceImpl {
  readonly #bus: BaseEventBus;
  readonly #gql: GqlApiService;
  readonly #documents: Documents;
  /**
   * By Riot ID alone: the same ID with another region counts as the same attempt.
   */
  readonly #attempts = new InFlight<void, string>();

  constructor(bus: BaseEventBus, gql: GqlApiService, documents: Documents) {
    this.#bus = bus;
    this.#gql = gql;
    this.#documents = documents;
  }

  /** Settles when the attempt has ended, or at once when one is running already. */
  async subscribeOnceForRefreshProfile(riotId: string, region: Region): Promise<void> {
    // A second caller returns here without waiting for the running attempt, so its promise says
    // nothing about the outcome.
    if (this.isWaitingForRefreshProfileEvent(riotId))
      return logger.debug('Refresh profile already in progress', { riotId, region });
    await this.#attempts.share(riotId, () => this.#attempt(riotId, region));
  }

  /**
   * True from the start of an attempt until it has settled, which includes the wait for the
   * document.
   */
  isWaitingForRefreshProfileEvent(riotId: string): boolean {
    return this.#attempts.has(riotId);
  }

  async #attempt(riotId: string, region: Region): Promise<void> {
    const { gameName, tagLine } = parseUserRiotId(riotId);
    if (!gameName) return logger.error(`Error parsing riotId: ${riotId}`);
    const answer = await this.#requestRefresh({ gameName, tagLine, region });
    if (!answer) return logger.error('Subscribe error - empty response', { riotId, region });
    // The request names a single profile, so only the first entry matters.
    const connectionDetails = answer.lol?.refreshProfiles?.notificationsDetails?.[0];
    if (!connectionDetails)
      return logger.error('Subscribe error - connection details empty', { riotId, region });

    logger.debug('Subscribe on profile update', { riotId, region });
    // Awaited so that the attempt counts as running until the status is there. The second handler
    // covers a failure of the wait only, not one thrown while the event is sent.
    await this.#documents.firestoreWaitForDocStatusChange(connectionDetails).then(
      (status) => this.#bus.dispatchEvent(LolEventBusKeys.LOL_PROFILE_UPDATE, { status, region, riotId }),
      (error: unknown) => logger.error('Subscribe error - subscription problem ', error),
    );
  }

  async #requestRefresh(profile: LolProfileInput) {
    // The `await` in the return below is needed: without it a rejected request would leave this
    // block before `catch` could turn it into null.
    try {
      const connection = await this.#gql.getConnection(GqlConnectionType.LOL_GQL_DYNAMIC_DATA_CONNECTION);
      const input = { source: LoLProfileSource.PREGAME, inputs: [profile] };
      // Not `rawRequest`, which logs the answer: this one holds a token.
      return await connection.request({ query: RefreshProfilesGql, variables: { input } });
    } catch (error) {
      logger.error('Refresh profile failed - ', error);
      return null;
    }
  }
}
