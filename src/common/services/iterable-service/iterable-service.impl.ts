/*
 * Makes HS256 tokens that name a user by ID, email or both and run out after 15 minutes. Each call
 * reads the key from the configuration, checks first the key and then the identity, and signs;
 * nothing is kept between calls.
 */
import { createHmac } from 'node:crypto';
import type { IterableIdentity } from '@corvantile/corv-shared/common/types/desktop/account.types';
import type { Clock } from '@corvantile/framework/time/clock';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import { toBase64Url } from '../../utils/encoding';
import type { EnvService } from '../env-service/env-service.types';
import type { IterableService } from './iterable-service.types';

const logger = getLogger(LoggingCategory.IterableService);

const TOKEN_LIFE_SECONDS = 15 * 60;

export class IterableServiceImpl implements IterableService {
  readonly #env: EnvService;
  readonly #clock: Clock;

  constructor(env: EnvService, clock: Clock) {
    this.#env = env;
    this.#clock = clock;
  }

  /**
   * An arrow function in a field, so that it still finds its environment and clock when it is
   * passed on without the service.
   */
  readonly generateJWT = async ({ userID, email }: IterableIdentity): Promise<string> => {
    const key = this.#env.getConfig().iterableJwtPrivateKey;
    if (!key) {
      logger.warn("jwt couldn't be generated: iterableJwtPrivateKey is not set");
      throw new Error("jwt couldn't be generated, iterableJwtPrivateKey is not set");
    }
    if (userID == null && email == null) {
      logger.warn("jwt couldn't be generated", { userID, email });
      throw new Error("jwt couldn't be generated, userId and email are not defined");
    }
    // JWT times are whole seconds: 1,000,900 ms gives an iat of 1000 and an exp of 1900.
    const iat = Math.floor(this.#clock.now() / 1000);
    // JSON.stringify leaves out undefined but would write null, so a missing ID or email yields no
    // claim at all.
    const claims = {
      userId: userID ?? undefined,
      email: email ?? undefined,
      iat,
      exp: iat + TOKEN_LIFE_SECONDS,
    };
    const token = signJwt(claims, key);
    logger.info('jwt generated');
    return token;
  };
}

/**
 * The signature covers the encoded text, dot included, exactly as it stands in the token.
 */
function signJwt(claims: object, key: string): string {
  const signed = [{ alg: 'HS256', typ: 'JWT' }, claims]
    .map((part) => toBase64Url(JSON.stringify(part)))
    .join('.');
  return `${signed}.${createHmac('sha256', key).update(signed).digest('base64url')}`;
}
