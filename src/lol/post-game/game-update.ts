/*
 * Sends the backend two messages about a match, one at its start and one at its end with the
 * records in it. Both are built on the same subject, which names the match, region, queue and
 * player; if a part other than the queue is missing, nothing is sent. At the end the match is
 * stripped of account ids, both records are packed into text variables, and the answer is reduced
 * to the backend's match or null. Errors listed in an answer are logged and not thrown, while a
 * failing connection or request rejects to the caller.
 */
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import {
  type GqlApiService,
  GqlConnectionType,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { LOLGameUpdateInputStatus, VirtualQueue } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { PostGameMatchFragment } from '@corvantile/game-lol/api/dynamic/operations.generated';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import type { MatchDetailsData } from '@corvantile/game-lol/post-game/match-details';
import { validateQueue } from '@corvantile/game-lol/rules/match/queues';
import { lolGameUpdateMutationRequest, type LolGameUpdateVariables } from '../api/dynamic-requests';
import type { RequestClock } from '../api/request-kinds';
import { getLogger, LolLoggingCategory } from '../logging';
import type { MatchRecords } from './choose-source';

const logger = getLogger(LolLoggingCategory.LolLcPostGameService);

/** Tells the backend that a match has begun, and hands it the match at its end. */
export class GameUpdates {
  readonly #gql: GqlApiService;
  readonly #clock: RequestClock;

  constructor(gql: GqlApiService, clock: RequestClock) {
    this.#gql = gql;
    this.#clock = clock;
  }

  async registerMatch(state: LcuState): Promise<void> {
    const subject = subjectOf(state);
    if (!subject) return;
    const { region: summonerRegion, queue, ...named } = subject;
    const status = LOLGameUpdateInputStatus.lol_game_started;
    logger.info('starting game update match id', { ...named, queue, summonerRegion });
    const result = await this.#send({ ...subject, status });
    // An empty answer leaves no line about success, so this line in the log means that the backend
    // has answered.
    if (result) logger.debug('lol game successfully updated', { ...named, summonerRegion, status, result });
  }

  /** Gives the backend's summary of the match; null when it has none, or the player's name is not known. */
  async mutatePostGameData(
    state: LcuState,
    { match, timeline }: MatchRecords,
  ): Promise<PostGameMatchFragment | null> {
    const subject = subjectOf(state);
    if (!subject) return null;
    // The match is packed before the timeline, one after the other, and the request starts when
    // both are text.
    const response = await this.#send({
      ...subject,
      status: LOLGameUpdateInputStatus.lol_game_finished,
      ...(await pack(normalizeMatch(match), 'match', 'compressedMatch')),
      ...(await pack(timeline, 'timeline', 'compressedTimeline')),
    });
    const update = response?.lol?.gameUpdate;
    logger.debug('Post-game data: Lol game update mutation request completed', {
      participants: update?.match?.participants?.length,
      errors: update?.errors?.length,
    });
    if (!update) logger.info('Post-game data: Game update data is empty');
    else if (!update.match)
      logger.error('Post-game data: Game update data is empty', { match: update.match });
    // Errors don't void the answer: a match that comes along with them is still returned below.
    if (update?.errors)
      logger.error('Post-game data: Game update request succeeded with errors', { errors: update.errors });
    return update?.match ?? null;
  }

  async #send(variables: LolGameUpdateVariables) {
    const connection = await this.#gql.getConnection(GqlConnectionType.LOL_GQL_DYNAMIC_DATA_CONNECTION);
    return lolGameUpdateMutationRequest(this.#clock, connection, variables);
  }
}

/** Whose match it is. The backend takes none without that. */
function subjectOf({ matchId, queueType, queueInfo, observableSummoner }: LcuState) {
  // An unknown mode is helped with like a draft, but is none in the player's statistics.
  const queue = queueInfo?.unknownQueueSetToDefault ? VirtualQueue.UNKNOWN : validateQueue(queueType);
  if (!queue)
    logger.warn(
      `Can't convert ${queueType} GameQueueType into VirtualQueue. Using  VirtualQueue.UNKNOWN as fallback`,
    );
  const region = observableSummoner?.region;
  const { gameName, tagLine } = parseUserRiotId(observableSummoner?.riotId);
  // A match id of 0 counts as missing, and so does a Riot id without a tag line, such as "Me".
  if (!matchId || !region || !gameName || !tagLine) return null;
  return { matchId: String(matchId), region, queue: queue ?? VirtualQueue.UNKNOWN, gameName, tagLine };
}

/** The match without the players' account ids, and with summoner ids as text. */
function normalizeMatch(match: MatchDetailsData): object {
  const participantIdentities = match.participantIdentities.map((identity) => {
    // Builds copies and deletes nothing from the original, because the same match object is given
    // to the judging of the clips at the same time.
    const { accountId: _, currentAccountId: __, ...player } = identity.player;
    return { ...identity, player: { ...player, summonerId: String(player.summonerId) } };
  });
  return { ...match, participantIdentities };
}

/** The record as one variable: the compressed one, or the plain one when compression fails. */
async function pack(
  record: object,
  plain: 'match' | 'timeline',
  compressed: 'compressedMatch' | 'compressedTimeline',
): Promise<Partial<LolGameUpdateVariables>> {
  const text = JSON.stringify(record);
  try {
    // The compressed bytes become base64 so that they fit into a text variable.
    return { [compressed]: (await promisify(gzip)(text)).toString('base64') };
  } catch (error) {
    logger.error(`Post-game data: compression ${plain} error`, error);
    // The records are packed apart from each other, so one may go out as plain JSON while the
    // other is compressed.
    return { [plain]: text };
  }
}
