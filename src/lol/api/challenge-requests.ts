/*
 * Builds the mutations that act on a player's challenge, all from one factory. `challengeAction`
 * binds a document to its retry config and failure message, and the function it returns takes the
 * clock, the connection and the id at call time. `withRetries` then does the work, so a caller
 * gets the backend's data, or null with the failure message logged once the retries are used up.
 */
import type { RetryConfig } from '@corvantile/common/utils/request';
import type { GqlDocument } from '@corvantile/corv-shared/desktop/api/gql-document';
import * as gql from '@corvantile/game-lol/api/dynamic/operations.generated';
import * as config from './lc-api-requests-config';
import { type Connection, type RequestClock, withRetries } from './request-kinds';

/** Activating takes the id of a challenge, every other action that of the player's own attempt at one. */
function challengeAction<Data>(
  query: GqlDocument<Data, { id: string }>,
  retries: RetryConfig,
  failure: string,
) {
  // No `timeout` is given, so `withRetries` passes `undefined` on for it. The retry policy is the
  // one bound at load, shared by all calls of the same action.
  return (clock: RequestClock, connection: Connection, variables: { id: string }) =>
    withRetries(clock, connection, { query, variables, retries, failure });
}

export const pauseChallengeMutationRequest = challengeAction(
  gql.PauseChallengeGql,
  config.PauseChallengeMutationRetryConfig,
  'unable to pause challenge mutation',
);

export const activateChallengeMutationRequest = challengeAction(
  gql.ActivateChallengeGql,
  config.ActivateChallengeMutationRetryConfig,
  'unable to Activate challenge mutation',
);

export const cancelChallengeMutationRequest = challengeAction(
  gql.CancelChallengeGql,
  config.CancelChallengeMutationRetryConfig,
  'unable to Cancel challenge mutation',
);

export const restartChallengeMutationRequest = challengeAction(
  gql.RestartChallengeGql,
  config.RestartChallengeMutationRetryConfig,
  'unable to restart challenge mutation',
);

export const resumeChallengeMutationRequest = challengeAction(
  gql.ResumeChallengeGql,
  config.ResumeChallengeMutationRetryConfig,
  'unable to resume challenge mutation',
);

export const acknowledgeChallengeMutationRequest = challengeAction(
  gql.AcknowledgeChallengeGql,
  config.AcknowledgeChallengeMutationRetryConfig,
  'unable to acknowledge challenge mutation',
);
