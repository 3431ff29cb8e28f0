import { ERROR } from '@corvantile/corv-shared/common/types/error';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { InFlight } from '@corvantile/framework/async/in-flight';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Clock } from '@corvantile/framework/time/clock';
import { EVERY_MINUTE, Restraint } from '@corvantile/framework/time/try-again';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import { jsonParseSafe } from '../../utils/encoding';
import type { EnvConfig } from '../env-service/env-config';
import type { StoreService } from '../store-service/store-service.types';
import { trackRegistrationError } from './auth-analytics';
import type { TokenResponse } from './auth-service.types';
import {
  AUTH_CREDENTIALS_NAME,
  AUTH_CREDENTIALS_REPORTED_LIFE,
  REFRESH_PATIENCE,
  REFUSED_TOKEN_MIN_AGE,
} from './auth-settings';
import type { AuthCredentials } from './auth-types';
import {
  generateRefreshTokenParams,
  getErrorMessage,
  isAuthCredentialsExpired,
  validateTokenResponse,
} from './auth-utils';
import { RefreshCycle } from './refresh-cycle';
import { sendTokenRequestWithRetry } from './token-request';

const logger = getLogger(LoggingCategory.AuthService);

const REFRESH_AT_USE_FAILED =
  'User has auth credential, but we was unable to refresh his token on app startup';

/**
 * `refused`: the server will never take this refresh token. `overtaken`: the user signed out or in anew meanwhile,
 * so the answer concerns nobody.
 */
type RefreshOutcome = 'refreshed' | 'failed' | 'refused' | 'overtaken';

interface Collaborators {
  store: StoreService;
  config: EnvConfig;
  bus: BaseEventBus;
  clock: Clock;
  /** Called when the server renews expired credentials no more. It must forget them before it returns. */
  onLapsed: (noticed: 'at use' | 'by the daily refresh') => unknown;
  /** There is a token again, after somebody has been told that there is none. */
  onRestored: (accessToken: string) => void;
}

/** The stored credentials, and all that keeps them fresh. */
export class AuthSession implements Disposable {
  readonly #with: Collaborators;
  readonly #cycle: RefreshCycle;
  readonly #refreshes = new InFlight<RefreshOutcome, string>();
  /** Puts a pause after a failure, or everybody who needs a token in an outage would begin another refresh. */
  readonly #refreshesAtUse: Restraint;
  /** An access token that somebody has waited in vain to have renewed. While it is good, nobody else waits. */
  #awaitedInVain: string | undefined;
  /** Somebody who asked for a token got none, and takes the user for signed out. */
  #hasToldOfNone = false;
  /** The refresh token that the server has refused, and will refuse ever after. */
  #refusedForGood: string | undefined;
  /** The renewal of the access token that a server has refused last. */
  #renewal: { of: string; done: Promise<void> } | undefined;

  constructor(collaborators: Collaborators) {
    this.#with = collaborators;
    this.#cycle = new RefreshCycle(collaborators.clock, () => this.#refreshPeriodically());
    this.#refreshesAtUse = new Restraint(collaborators.clock, EVERY_MINUTE);
  }

  get isValid(): boolean {
    return !this.#isExpired(this.#read());
  }

  /** Stores the answer of a sign-in or a refresh. */
  keep({ access_token, refresh_token, expires_in }: TokenResponse): void {
    const now = this.#with.clock.now();
    const credentials: AuthCredentials = {
      accessToken: access_token,
      refreshToken: refresh_token,
      expiresAt: now + expires_in * 1000,
      createdAt: now,
      expirationDate: now + AUTH_CREDENTIALS_REPORTED_LIFE,
    };
    // Written at once, since the refresh token on the disk may just have been spent.
    this.#with.store.setSync(AUTH_CREDENTIALS_NAME, JSON.stringify(credentials));
    logger.debug('Set auth credentials: ', { expiresAt: credentials.expiresAt });
    this.#hasToldOfNone = false;
    dispose(this.#cycle);
    this.#cycle.start();
  }

  forget(): void {
    this.#hasToldOfNone = false;
    this.#with.store.deleteSync(AUTH_CREDENTIALS_NAME);
  }

  async getAccessToken(): Promise<string | null> {
    const credentials = this.#read();
    if (!credentials) return null;
    if (!this.#isExpired(credentials)) {
      this.#cycle.start();
      return credentials.accessToken;
    }
    const { clock } = this.#with;
    const { accessToken, expiresAt } = credentials;
    if (this.#refreshesAtUse.isTooSoon) return this.#whileItServes(credentials);
    const refresh = this.#refreshAtUse(credentials);
    if (accessToken === this.#awaitedInVain && expiresAt > clock.now()) return accessToken;
    const outcome = await withTimeLimit(clock, REFRESH_PATIENCE, refresh).catch(() => 'late');
    if (outcome === 'late' || outcome === 'failed') this.#awaitedInVain = accessToken;
    const current = this.#read();
    if (!current) return null;
    // A late refresh goes on, and a failed one is repeated. Its success is announced. Until then the old token serves,
    // if it has any time left.
    this.#cycle.start();
    return this.#whileItServes(current);
  }

  /** Renews a token that a server refuses before its time, once for all the requests that have failed with it. */
  async renewRefused(accessToken: string): Promise<void> {
    const credentials = this.#read();
    if (credentials?.accessToken !== accessToken) return;
    const { clock } = this.#with;
    if (Math.abs(clock.now() - credentials.createdAt) < REFUSED_TOKEN_MIN_AGE) return;
    if (this.#renewal?.of !== accessToken)
      this.#renewal = { of: accessToken, done: this.#renew(credentials) };
    await withTimeLimit(clock, REFRESH_PATIENCE, this.#renewal.done).catch(() => {});
  }

  [Symbol.dispose](): void {
    dispose(this.#cycle);
  }

  #whileItServes({ accessToken, expiresAt }: AuthCredentials): string | null {
    if (expiresAt > this.#with.clock.now()) return accessToken;
    this.#hasToldOfNone = true;
    return null;
  }

  #read(): AuthCredentials | null {
    const stored = jsonParseSafe<AuthCredentials>(this.#with.store.get<string>(AUTH_CREDENTIALS_NAME));
    return stored?.accessToken ? stored : null;
  }

  #isExpired(credentials: AuthCredentials | null): boolean {
    return isAuthCredentialsExpired(credentials, this.#with.clock.now());
  }

  /** Whether a server takes the access token no more, whatever time it has left. */
  #isRefused({ accessToken }: AuthCredentials): boolean {
    return this.#renewal?.of === accessToken;
  }

  #isUsedUp(credentials: AuthCredentials): boolean {
    return this.#isRefused(credentials) || this.#isExpired(credentials);
  }

  #isStored({ accessToken, refreshToken }: AuthCredentials): boolean {
    const stored = this.#read();
    return stored?.accessToken === accessToken && stored.refreshToken === refreshToken;
  }

  async #refreshAtUse(credentials: AuthCredentials): Promise<RefreshOutcome> {
    logger.debug('initialization: refresh token');
    const outcome = await this.#refresh(credentials);
    if (outcome === 'failed') {
      this.#refreshesAtUse.failed();
      this.#cycle.startSoon();
    } else this.#refreshesAtUse.succeeded();
    if (outcome === 'refreshed') logger.debug('initialization: authorized + refresh: ');
    if (outcome === 'failed' || outcome === 'refused') {
      const { expiresAt, expirationDate, createdAt } = credentials;
      const times = { expiresAt, expirationDate, createdAt };
      trackRegistrationError(REFRESH_AT_USE_FAILED, times);
      logger.error(
        `${REFRESH_AT_USE_FAILED}. This is ok if user last login was more than 90 days ago.Otherwise we should investigate.`,
        times,
      );
    }
    if (outcome === 'refused') this.#lapse(credentials, 'at use');
    return outcome;
  }

  /** False when it is to be tried again. */
  async #refreshPeriodically(): Promise<boolean> {
    logger.debug('AuthServiceImpl: start refresh');
    const credentials = this.#read();
    if (!credentials) {
      logger.error('AuthServiceImpl: unable to refresh: ');
      this.#cycle.stop();
      return true;
    }
    // The server won't renew this session. Its access token is used to the end, and then a last refresh is tried.
    if (credentials.refreshToken === this.#refusedForGood && !this.#isUsedUp(credentials)) return true;
    const outcome = await this.#refresh(credentials);
    logger.debug(`TokenRefreshScheduler: ${outcome === 'refreshed' ? 'success' : 'fail'}`);
    if (outcome === 'refused') this.#lapse(credentials, 'by the daily refresh');
    return outcome !== 'failed';
  }

  async #renew(credentials: AuthCredentials): Promise<void> {
    logger.warn('a server refuses the access token, renewing it');
    const outcome = await this.#refresh(credentials);
    if (outcome === 'failed') this.#cycle.startSoon();
    if (outcome === 'refused') this.#lapse(credentials, 'at use');
  }

  /**
   * Ends a session whose refresh was refused, but not while its access token is good. When the answer to a refresh was
   * lost on its way, the server takes the refresh token for spent, and refuses it ever after.
   */
  #lapse(credentials: AuthCredentials, noticed: 'at use' | 'by the daily refresh'): void {
    if (!this.#isUsedUp(credentials) || !this.#isStored(credentials)) return;
    logger.debug('TokenRefreshScheduler: auth credentials expired');
    this.#cycle.stop();
    logger.debug('TokenRefreshScheduler: onboarding page redirect');
    this.#with.onLapsed(this.#isRefused(credentials) ? 'at use' : noticed);
  }

  /** A refresh token may be good for one use only, so all who want it refreshed share one request. Never rejects. */
  #refresh(credentials: AuthCredentials): Promise<RefreshOutcome> {
    return this.#refreshes.share(credentials.refreshToken, () =>
      this.#requestRefresh(credentials).catch((error: unknown) => {
        trackRegistrationError(`Auth exception: Unable to refresh auth token: ${getErrorMessage(error)}`);
        logger.error('Unable to refresh auth token: ', { error: getErrorMessage(error) });
        return 'failed';
      }),
    );
  }

  async #requestRefresh(credentials: AuthCredentials): Promise<RefreshOutcome> {
    const { clock, config, bus, onRestored } = this.#with;
    const isWanted = () => this.#isStored(credentials);
    const form = generateRefreshTokenParams(credentials.refreshToken, config);
    const answer = await sendTokenRequestWithRetry(clock, config, form, isWanted).catch((error: unknown) => {
      logger.warn('Unable to get access token with retry', { msg: getErrorMessage(error) });
      return error === ERROR.BAD_REQUEST ? error : null;
    });
    if (!isWanted()) return 'overtaken';
    if (answer === ERROR.BAD_REQUEST) {
      logger.warn('BAD_REQUEST received');
      this.#refusedForGood = credentials.refreshToken;
      return 'refused';
    }
    const known = { refresh_token: credentials.refreshToken, scope: config.authScope };
    const tokens = validateTokenResponse(answer, known);
    if (!tokens) {
      if (answer !== null) logger.error('Invalid refresh token response: ');
      return 'failed';
    }
    const isAwaited = this.#hasToldOfNone;
    this.keep(tokens);
    bus.dispatchEvent(CommonEventBusKeys.ON_REFRESH_TOKEN, tokens.access_token);
    if (isAwaited) onRestored(tokens.access_token);
    return 'refreshed';
  }
}
