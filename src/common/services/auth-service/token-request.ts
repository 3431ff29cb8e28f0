/*
 * Posts a form to the token endpoint, trying again after growing pauses, with a time limit on each
 * try. A new connector serves all tries of one call, and the answer's fields are left for the
 * caller to check.
 */
import { ERROR } from '@corvantile/corv-shared/common/types/error';
import type { Clock } from '@corvantile/framework/time/clock';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import { DEFAULT_RETRY_CONFIG, requestWithRetryWrapper, type RetryConfig } from '../../utils/request';
import type { EnvConfig } from '../env-service/env-config';
import { AuthAccessTokenRequestTimeout } from './auth-settings';
import { AuthApiPath, type Form } from './auth-types';
import { HttpConnector } from './http-connector';

const logger = getLogger(LoggingCategory.AuthService);

const AuthAccessTokenRequestRetryConfig: RetryConfig = {
  ...DEFAULT_RETRY_CONFIG,
  backoff(attempt, delay) {
    logger.warn(`Token request: try ${attempt} failed, waiting ${attempt * delay} ms`);
    // The wait grows in a straight line: with a delay of 500 ms, attempt 2 waits 1000 ms and
    // attempt 3 waits 1500 ms.
    return attempt * delay;
  },
  logger: (msg) => logger.warn('Unable to get access token: ', { msg }),
};

/** Gives the unchecked answer, or rejects. No try is made after a refusal, or once the answer is no longer wanted. */
export function sendTokenRequestWithRetry(
  clock: Clock,
  config: EnvConfig,
  form: Form,
  isWanted: () => boolean,
): Promise<unknown> {
  const connector = new HttpConnector(clock, config.authApiUrl);
  const post = async () => {
    // Asked before each try, since the wish may end during the pause, after retryIf has agreed.
    if (!isWanted()) throw new Error('no longer wanted');
    return connector.sendUrlFormRequest('POST', AuthApiPath.TOKEN, form);
  };
  const policy = {
    ...AuthAccessTokenRequestRetryConfig,
    // BAD_REQUEST stands for a refused code or refresh token, and sending the same one again would
    // be refused too.
    retryIf: (error: unknown) => error !== ERROR.BAD_REQUEST && isWanted(),
  };
  return requestWithRetryWrapper(clock, post, policy, AuthAccessTokenRequestTimeout);
}
