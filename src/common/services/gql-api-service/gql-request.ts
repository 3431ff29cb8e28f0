import type { GqlDocument } from '@corvantile/corv-shared/desktop/api/gql-document';
import type { Clock } from '@corvantile/framework/time/clock';
import { DEFAULT_TRY_TIMEOUT_MS, requestWithRetryWrapper, type RetryConfig } from '../../utils/request';
import { GQL_REQUEST_LIMIT_MS, type GraphqlRequestConnector } from './gql-api-service.types';
import { questionOf } from './gql-messages';

/** One raw request: the answer's data, or null. */
// @unused
export function gqlRequest<Data, Variables>(
  connection: GraphqlRequestConnector,
  query: GqlDocument<Data, Variables>,
  variables: NoInfer<Variables>,
  takeIntoAccountGqlSchemaErrors = false,
): Promise<Data | null> {
  return connection.rawRequest({ query, variables, takeIntoAccountGqlSchemaErrors });
}

/**
 * A request without a usable answer reaches the policy as the result null. An answer that is late for its own try
 * serves the next one: otherwise a backend that is always slower than a try would answer in vain, again and again.
 * A call that repeats a failed one of its match sends one request, and waits for it as long as for three: with three,
 * all players together would keep an overloaded backend down.
 */
export async function gqlRequestWithRetryWrapper<Data, Variables>(
  clock: Pick<Clock, 'after' | 'monotonic'>,
  connection: GraphqlRequestConnector,
  query: GqlDocument<Data, Variables>,
  variables: NoInfer<Variables>,
  config: RetryConfig<NoInfer<Data> | null>,
  tryTimeoutMs = DEFAULT_TRY_TIMEOUT_MS,
  takeIntoAccountGqlSchemaErrors = false,
): Promise<Data | null> {
  const options = {
    query,
    variables,
    takeIntoAccountGqlSchemaErrors,
    limitMs: tryTimeoutMs + GQL_REQUEST_LIMIT_MS,
  };
  const question = questionOf(query, variables);
  const failed = connection.openCalls?.get(question);
  const call = failed ?? { usable: Promise.withResolvers(), isAnswered: false };
  const usable = call.usable as PromiseWithResolvers<Data | null>;
  async function send(): Promise<Data | null> {
    const data = await connection.rawRequest(options);
    if (config.until(data)) {
      call.isAnswered = true;
      usable.resolve(data);
    }
    return data;
  }
  const attempt = () => (call.isAnswered ? usable.promise : Promise.race([usable.promise, send()]));
  const policy = {
    ...config,
    retries: failed ? 0 : config.retries,
    signal: connection.signal,
    // What comes during a pause need not wait for its end.
    ready: () => Promise.race([usable.promise, connection.outwaitPause(query)]).then(() => {}),
  };
  try {
    const data = await requestWithRetryWrapper(clock, attempt, policy, (failed ? 3 : 1) * tryTimeoutMs);
    connection.openCalls?.delete(question);
    return data;
  } catch (error) {
    connection.openCalls?.set(question, call);
    throw error;
  }
}
