/*
 * Joins champion statistics, player profiles, challenges, profile refreshes and finished matches
 * into one `lol` record. The data set is asked for anew whenever that record is made, while the
 * challenge book lives as long as the resolvers. Players are looked up by Riot id, and a refresh
 * also leaves its outcome in the document store.
 */
import { gunzipSync } from 'node:zlib';
import type { LolLiveCompanionGameUpdateMutationVariables as GameUpdate } from '@corvantile/game-lol/api/dynamic/operations.generated';
import type { Resolvers } from '../../backends/graphql-backends';
import type { DocumentStore } from '../../document-store/document-store';
import type { LolDataSet } from '../data-set/data-set';
import { challengeBook } from './challenges';
import { championStatistics } from './champion-statistics';
import { findPlayer, type MatchDetails, matchSummary, type RiotId } from './match-summary';
import { playerProfile } from './player-profile';

const ProfileStatus = { UPDATED: 0, ERROR: 2 };

/** Player data. The query's and the mutation's `lol` are one record here. */
export function dynamicResolvers(data: () => LolDataSet, documents: DocumentStore): Resolvers {
  // Made once, outside `lol`, so that the mutations and the player's fields work on the same book
  // across requests.
  const challenges = challengeBook();

  /** The refresh is done at once: the watched document already tells so. */
  function refresh(riotId: RiotId): string {
    // Players who are not found share the document `profile-unknown`, which is written with the
    // error status.
    const player = findPlayer(riotId);
    const documentId = `profile-${player?.summonerId ?? 'unknown'}`;
    documents.write(documentId, { Status: player ? ProfileStatus.UPDATED : ProfileStatus.ERROR });
    return documents.connectionDetails(documentId);
  }

  return {
    lol: () => ({
      ...championStatistics(data().champions),
      // The region is compared when it is given. A player named in `unknownPlayers` is answered
      // with null although `findPlayer` knows them.
      player({ region, ...riotId }: RiotId & { region?: string | null }) {
        const player = findPlayer(riotId);
        if (!player || (region && region !== player.region)) return null;
        if (data().unknownPlayers?.includes(player.gameName)) return null;
        return { ...playerProfile(player), ...challenges.playerFields };
      },
      challenges: challenges.mutations,
      refreshProfiles: ({ input }: { input: { inputs: RiotId[] } }) => ({
        notificationsDetails: input.inputs.map(refresh),
      }),
      gameUpdate: ({ input }: { input: GameUpdate }) => gameUpdate(input),
    }),
  };
}

function gameUpdate(update: GameUpdate) {
  if (update.status !== 'lol_game_finished') return {};
  const match = textOf(update.match, update.compressedMatch);
  // The timeline is unpacked just to see that it has text; its content is not parsed. An empty
  // text counts as missing.
  if (!match || !textOf(update.timeline, update.compressedTimeline)) {
    return {
      errors: [{ __typename: 'LOLInvalidParameterError', message: 'match and timeline are required' }],
    };
  }
  return { match: matchSummary(JSON.parse(match) as MatchDetails, update, update.queue) };
}

function textOf(plain?: string | null, compressed?: string | null) {
  // The compressed form wins when both are given. It is gzip data written as base64, and broken
  // data makes `gunzipSync` throw.
  return compressed ? gunzipSync(Buffer.from(compressed, 'base64')).toString() : plain;
}
