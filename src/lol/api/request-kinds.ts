import {
  GQL_REQUEST_LIMIT_MS,
  type GraphqlRequestConnector,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { loggableVariables } from '@corvantile/common/services/gql-api-service/gql-messages';
import { gqlRequestWithRetryWrapper } from '@corvantile/common/services/gql-api-service/gql-request';
import { requestWithRetryWrapper, type RetryConfig } from '@corvantile/common/utils/request';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import type { GqlDocument } from '@corvantile/corv-shared/desktop/api/gql-document';
import type { Clock } from '@corvantile/framework/time/clock';
import { sleep, withTimeLimit } from '@corvantile/framework/time/waits';
import { getLogger, LolLoggingCategory } from '../logging';

export const logger = getLogger(LolLoggingCategory.LolApi);

export type RequestClock = Pick<Clock, 'after' | 'monotonic'>;
export type Connection = GraphqlRequestConnector;

interface Operation<Data, Variables> {
  query: GqlDocument<Data, Variables>;
  variables: NoInfer<Variables>;
}

interface TimedTry {
  timeout: number;
  /** The message of the error when the time runs out. */
  late: string;
  /** Logged when the request ends in time, even without data. */
  loaded: [message: string, details?: object];
}

interface Retries<Data> {
  retries: RetryConfig<NoInfer<Data> | null>;
  /** Logged when the retries are used up, with `details`, or else with the variables. */
  failure: string;
  details?: object;
}

/** One request. Null when it fails; rejects when the time runs out, and the late answer is dropped. */
export async function timedTry<Data, Variables>(
  clock: RequestClock,
  connection: Connection,
  { query, variables, timeout, late, loaded }: Operation<Data, Variables> & TimedTry,
): Promise<Data | null> {
  await connection.outwaitPause(query);
  const answer = connection.rawRequest({ query, variables, limitMs: timeout + GQL_REQUEST_LIMIT_MS });
  const data = await withTimeLimit(clock, timeout, answer, late);
  logger.info(...loaded);
  return data;
}

/**
 * Repeats a `timedTry`, with a warning for each that runs out of time. Null when the retries are used up. Few and
 * much wanted, these have all their retries in a repeat too.
 */
export function timedTryWithRetries<Data, Variables extends object>(
  clock: RequestClock,
  connection: Connection,
  request: Operation<Data, Variables> & TimedTry & Retries<Data>,
): Promise<Data | null> {
  const attempt = () =>
    timedTry(clock, connection, request).catch((error: unknown) => {
      logger.warn(error, request.details ?? request.variables);
      return null;
    });
  const policy = {
    ...request.retries,
    signal: connection.signal,
    ready: () => connection.outwaitPause(request.query),
  };
  // The try has its own timer, which must be the one that fires.
  const run = requestWithRetryWrapper(clock, attempt, policy, 2 * request.timeout);
  return run.catch((error: unknown) => giveUp(error, request));
}

/** Null when the retries are used up. */
export function withRetries<Data, Variables extends object>(
  clock: RequestClock,
  connection: Connection,
  request: Operation<Data, Variables> & Retries<Data> & { timeout?: number },
): Promise<Data | null> {
  const { query, variables, retries, timeout } = request;
  const run = gqlRequestWithRetryWrapper(clock, connection, query, variables, retries, timeout);
  return run.catch((error: unknown) => giveUp(error, request));
}

function giveUp(error: unknown, request: { failure: string; variables: object; details?: object }): null {
  const details = request.details ?? loggableVariables(request.variables);
  logger.error(request.failure, { msg: getErrorMessage(error), ...details });
  return null;
}

const TEAM_STAGGER_MS = 50;

/** A whole team is asked for at one moment: each member waits by its index, so that the backend gets no burst. */
export async function waitForTurn(
  clock: RequestClock,
  index: number,
  subject: string,
  details: object,
): Promise<void> {
  const delay = TEAM_STAGGER_MS * index;
  logger.info(`Scheduled - fetch ${subject}`, { index, delay, ...details });
  if (delay > 0) await sleep(clock, delay);
  logger.info(`Executed - fetch ${subject}`, { index, delay });
}
