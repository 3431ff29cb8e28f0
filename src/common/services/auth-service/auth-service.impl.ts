/*
 * Signs the user in and out by way of the browser. A start opens the loopback server, records a
 * flow under its state and opens the sign-in page. The answer returns as a link or through the
 * server's callback, finds its flow by state, and has its code exchanged for tokens, which the
 * session keeps. Events on the bus tell the rest of the app about sign-ins, sign-outs and
 * failures. Forgetting the user moves a generation on, so that an exchange still under way gives
 * up its tokens.
 */
import type { StartAuthOptions } from '@corvantile/corv-shared/common/types/desktop/account.types';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { CORV_PROTOCOL_NAME } from '@corvantile/corv-shared/desktop/launch';
import { Generation } from '@corvantile/framework/async/generation';
import { InFlight } from '@corvantile/framework/async/in-flight';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Clock } from '@corvantile/framework/time/clock';
import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import type { System } from '@corvantile/platform/system/system.types';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { EnvConfig } from '../env-service/env-config';
import type { EnvService } from '../env-service/env-service.types';
import type { GameManagerService } from '../game-manager-service/game-manager-service.types';
import { openUrlInDefaultBrowser } from '../platform-service/misc.utils';
import type { StoreService } from '../store-service/store-service.types';
import { trackRegistration, trackRegistrationError } from './auth-analytics';
import { type AuthFlow, AuthFlows } from './auth-flows';
import type { AuthService, TokenResponse } from './auth-service.types';
import { AuthSession } from './auth-session';
import { AUTH_FLOW_TTL, LATE_ANSWER_LIMIT, LOCAL_OAUTH_PORTS } from './auth-settings';
import { type AuthAnswer, AuthApiPath } from './auth-types';
import {
  generateAuthUrl,
  generateFinalRedirectAuthUrl,
  generateReceiveTokenParams,
  generateSignOutUrl,
  getErrorMessage,
  getReturnPathFromState,
  processFinishAuthUrl,
  validateTokenResponse,
  withoutCode,
} from './auth-utils';
import { LoopbackServer } from './loopback-server';
import { sendTokenRequestWithRetry } from './token-request';

const logger = getLogger(LoggingCategory.AuthService);

/**
 * Under HKCU, Windows keeps here the command that opens links of the app's scheme for the current
 * user.
 */
const SCHEME_COMMAND_KEY = `\\Software\\Classes\\${CORV_PROTOCOL_NAME}\\shell\\open\\command`;

export class AuthServiceImpl implements AuthService, AsyncDisposable {
  readonly #config: EnvConfig;
  readonly #bus: BaseEventBus;
  readonly #runtime: Runtime;
  readonly #system: System;
  readonly #clock: Clock;
  readonly #session: AuthSession;
  readonly #flows: AuthFlows;
  readonly #server: LoopbackServer;
  /** The server opens and closes in turns, or a sign-in could begin on a port that another's end is closing. */
  readonly #serverTurns = new SerialQueue();
  readonly #ports: readonly number[];
  /**
   * Moves on whenever the user is forgotten, so that an exchange begun before can tell that its
   * tokens are no longer wanted.
   */
  readonly #signOuts = new Generation();
  /** By state. A server that gets a code twice takes back what it gave for it. */
  readonly #finishing = new InFlight<TokenResponse, string>();
  /**
   * The one timer that ends the wait for answers; a newer one replaces it.
   */
  #closing: Disposable | undefined;
  /** Whether an answer that nobody awaited was reported since the last start of a sign-in. */
  #hasToldOfStranger = false;
  /** Whether the user has signed in during this run. */
  #hasSignedIn = false;

  constructor(
    store: StoreService,
    env: EnvService,
    bus: BaseEventBus,
    runtime: Runtime,
    system: System,
    clock: Clock,
    games: Pick<GameManagerService, 'hasRunningGame'>,
    ports: readonly number[] = LOCAL_OAUTH_PORTS,
  ) {
    const config = env.getConfig();
    this.#config = config;
    this.#bus = bus;
    this.#runtime = runtime;
    this.#system = system;
    this.#clock = clock;
    this.#ports = ports;
    // The sign-out page opens in the user's browser. That would take the focus from a game, and surprise at a start.
    const onLapsed = (noticed: string) =>
      noticed === 'at use' || games.hasRunningGame() ? this.#forgetUser() : this.#signOut(false);
    const onRestored = (accessToken: string) => this.#announceRestored(accessToken);
    this.#session = new AuthSession({ store, config, bus, clock, onLapsed, onRestored });
    this.#flows = new AuthFlows(clock);
    if (store.lateReading) void this.#restoreAfter(store.lateReading);
    this.#server = new LoopbackServer(clock, generateFinalRedirectAuthUrl(config.authWebUrl), (url) =>
      this.#httpCallback(url),
    );
  }

  /**
   * Reports its failures instead of rejecting. The opening of the browser is not awaited, so this
   * may resolve before the page is known to have opened; a failure there goes to the same report.
   */
  readonly startAuth = async (options?: StartAuthOptions): Promise<void> => {
    const report = exceptionReport('Auth exception: startAuth exception:');
    try {
      const command = await this.#readLinkHandler();
      // A turn of the queue covers the opening of the server and the recording of the flow, so no
      // close can fall between the two.
      const url = await this.#serverTurns.add(() => this.#beginFlow(options ?? {}, command));
      openUrlInDefaultBrowser(this.#runtime.desktop, url).catch(report);
    } catch (error) {
      report(error);
    }
  };

  /** Only for the analytics, so that no fault of the registry keeps a player from signing in. */
  async #readLinkHandler(): Promise<string | null> {
    try {
      return await this.#system.registry.getRegistryValue('HKCU', SCHEME_COMMAND_KEY, '');
    } catch (error) {
      logger.warn('unable to read the link handler', { error: getErrorMessage(error) });
      return null;
    }
  }

  /**
   * Gives null for an answer that it ignores and throws for one that it refuses. The state is
   * looked up before anything is logged, so nothing from a stranger's link reaches the log.
   */
  readonly finishAuth = async (url: URL): Promise<TokenResponse | null> => {
    // While the loopback server listens, answers are awaited there and not as links. The protocol
    // of a URL ends in a colon, hence no plain comparison.
    if (this.#server.port && url.protocol.startsWith(CORV_PROTOCOL_NAME)) return null;
    const flow = this.#flows.find(url.searchParams.get('state') ?? '');
    if (!flow) return this.#refuseStranger();

    logger.info('finishAuth', withoutCode(url));
    const answer = processFinishAuthUrl(url);
    if (!answer) {
      const message = `Invalid auth response: ${withoutCode(url)}`;
      trackRegistrationError(`Auth exception: ${message}`);
      throw new Error(message);
    }
    const { authScope } = this.#config;
    // An answer that names no scope counts as having the configured one. Otherwise the two strings
    // must be equal, so "a b" does not match "b a". Callbacks with the same state that arrive
    // together share one exchange.
    if ((answer.scope ?? authScope) === authScope)
      return this.#finishing.share(answer.state, () => this.#finishFlow(answer, flow));
    throw this.#mismatch(describe(answer, flow), answer.state);
  };

  readonly signOut = async (pathToNavigate?: string): Promise<void> => this.#signOut(true, pathToNavigate);

  /**
   * A failure is reported and becomes null, so to the caller it looks the same as nobody being
   * signed in.
   */
  readonly getCurrentAuthCredentials = (): Promise<string | null> =>
    this.#session
      .getAccessToken()
      .catch(exceptionReport('Auth exception: getCurrentAuthCredentials error: '));

  /**
   * Resolves after a failure too, which is just logged, so the end of this promise does not prove
   * that there is a new token.
   */
  readonly renewRefusedToken = (accessToken: string): Promise<void> =>
    this.#session.renewRefused(accessToken).catch((error: unknown) => {
      logger.error('unable to renew the refused token', { error: getErrorMessage(error) });
    });

  async isAuthorized(): Promise<boolean> {
    return Boolean(await this.getCurrentAuthCredentials());
  }

  /**
   * The timer is dropped before the server shuts down, so that it does not fire in between.
   */
  async [Symbol.asyncDispose](): Promise<void> {
    dispose(this.#session);
    dispose(this.#closing);
    await this.#server[Symbol.asyncDispose]();
  }

  /**
   * Does not wait for the page: the user is forgotten here even when no browser opens.
   */
  #signOut(isAsked: boolean, pathToNavigate?: string): void {
    const report = exceptionReport('Auth exception:signOut ');
    openUrlInDefaultBrowser(this.#runtime.desktop, generateSignOutUrl(this.#config), isAsked).catch(report);
    this.#forgetUser(pathToNavigate);
  }

  /** Signs the user in once the stored credentials could be read. Until then everybody has taken him for signed out. */
  async #restoreAfter(reading: Promise<void>): Promise<void> {
    await reading;
    // A sign-in made during the reading takes precedence over the stored one. The flag is tested
    // again after the token has been fetched, because the user or the session's `onRestored` may
    // have announced a sign-in by then, and a second event would follow.
    if (this.#hasSignedIn) return;
    const accessToken = await this.getCurrentAuthCredentials();
    if (!accessToken || this.#hasSignedIn) return;
    logger.info('the credentials could be read after all');
    this.#announceRestored(accessToken);
  }

  #announceRestored(accessToken: string): void {
    this.#hasSignedIn = true;
    this.#bus.dispatchEvent(CommonEventBusKeys.SIGN_IN, { accessToken, isRestored: true });
  }

  /**
   * The server gets requests for other paths as well, such as a browser's for its icon, and these
   * must not use up an answer. Nobody awaits the outcome, so errors end here.
   */
  #httpCallback(url: URL): void {
    if (url.pathname !== AuthApiPath.CALLBACK) return;
    this.finishAuth(url).catch((error: unknown) => {
      trackRegistrationError(`can't finish auth process:${getErrorMessage(error)}`);
      logger.error("can't finish auth process", { error: getErrorMessage(error) });
    });
  }

  /** Gives the address of the sign-in page. */
  async #beginFlow(options: StartAuthOptions, command: string | null): Promise<string> {
    // The port is read after the opening, since it goes into the address of the page and into the
    // flow, where the exchange needs it again.
    await this.#server.open(this.#ports);
    const { port } = this.#server;
    const [url, verifier, state] = generateAuthUrl(port, options, this.#config);
    logger.debug('Set auth flow data: ', state);
    trackRegistration('started', { command }, state);
    // Recorded before the address is handed out, so that no answer can arrive ahead of its flow.
    this.#flows.add(state, { verifier, port });
    this.#hasToldOfStranger = false;
    // The server outlives the flow. An answer that comes too late then still reaches the app,
    // which can tell the player, instead of ending at a closed port.
    this.#closeAfter(LATE_ANSWER_LIMIT);
    return url;
  }

  #closeAfter(ms: number): void {
    // Without this, the timer of an earlier start would clear the flow of a later one.
    dispose(this.#closing);
    this.#closing = this.#clock.after(ms, () => {
      // All sign-ins have had their time. The wall clock may be behind, and count them as awaited.
      this.#flows.clear();
      return this.#closeUnlessAwaited();
    });
  }

  #closeUnlessAwaited(): Promise<void> {
    return this.#serverTurns.add(async () => {
      // Counted within the turn, as a start that was queued before may have added a flow in the
      // meantime.
      if (this.#flows.size === 0) await this.#server.close();
    });
  }

  /**
   * Refuses an answer that nobody awaits, and reports it only once. The player may have answered too late, but any web
   * page can send such answers too, as often as it likes.
   */
  #refuseStranger(): null {
    if (this.#hasToldOfStranger) return null;
    this.#hasToldOfStranger = true;
    throw this.#mismatch({});
  }

  /** The player reads its text, so nothing in it comes from outside. */
  #mismatch(info: object, state?: string): Error {
    // Announces the error and hands it back, so that the caller throws the same one.
    const error = new Error("Auth flow data doesn't match");
    const entries = { authEntry: state !== undefined, entries: this.#flows.size };
    this.#announceFailure(error, "Auth flow data doesn't match,authEntry", { ...entries, ...info }, state);
    return error;
  }

  async #finishFlow(answer: AuthAnswer, flow: AuthFlow): Promise<TokenResponse> {
    try {
      const tokens = await this.#receiveToken(answer, flow);
      trackRegistration('success', describe(answer, flow), answer.state);
      // A failed exchange leaves the flow in place, and the same link can be tried again. The
      // deletion must come before the close below, which counts the flows that are left.
      this.#flows.delete(answer.state);
      // Whoever is signed in misses no late answer to another start.
      this.#closeAfter(AUTH_FLOW_TTL);
      void this.#closeUnlessAwaited();
      return tokens;
    } catch (error) {
      const info = { ...describe(answer, flow), error: getErrorMessage(error) };
      this.#announceFailure(error, 'receiveToken error', info, answer.state);
      throw error;
    }
  }

  async #receiveToken({ code, state }: AuthAnswer, { verifier, port }: AuthFlow): Promise<TokenResponse> {
    // Taken before the request goes out; taken later, it would miss a sign-out that happens during
    // the request.
    const isWanted = this.#signOuts.current();
    const form = generateReceiveTokenParams(port, code, verifier, this.#config);
    // A request that failed for good is logged here and then ends like an unusable answer, in the
    // check of the tokens below.
    const answer = await sendTokenRequestWithRetry(this.#clock, this.#config, form, isWanted).catch(
      (error: unknown) =>
        logger.warn('Unable to get access token with retry', { error: getErrorMessage(error) }),
    );
    // Nothing is awaited from here on, so no sign-out can slip in between this check and the
    // keeping of the tokens.
    if (!isWanted()) throw new Error('Signed out before the sign-in was finished');
    const tokens = validateTokenResponse(answer, { scope: this.#config.authScope });
    if (!tokens) throw new Error('Invalid refresh token response');

    // Set before the tokens are kept and announced, so that a late restoring of stored credentials
    // stands back.
    this.#hasSignedIn = true;
    // Kept before the event goes out, so that a listener who asks for the credentials gets the new
    // ones.
    this.#session.keep(tokens);
    this.#bus.dispatchEvent(CommonEventBusKeys.SIGN_IN, {
      accessToken: tokens.access_token,
      pathToNavigate: getReturnPathFromState(state),
    });
    return tokens;
  }

  /** A browser that repeats the link of a finished sign-in is no failed registration. */
  #announceFailure(error: unknown, reason: string, info: object, state?: string): void {
    this.#bus.dispatchEvent(CommonEventBusKeys.AUTH_ERROR, error);
    if (!this.#session.isValid) trackRegistrationError(`Auth exception: ${reason}`, info, state);
  }

  /**
   * The generation moves first, so that a running exchange is dropped even if forgetting fails. An
   * error goes out on the bus and is not thrown, as the session calls this too when credentials
   * lapse.
   */
  #forgetUser(pathToNavigate?: string): void {
    this.#signOuts.next();
    try {
      this.#session.forget();
      this.#bus.dispatchEvent(CommonEventBusKeys.SIGN_OUT, pathToNavigate);
    } catch (error) {
      this.#bus.dispatchEvent(CommonEventBusKeys.AUTH_ERROR, error);
    }
  }
}

/**
 * Details for the analytics, without the code and the verifier.
 */
function describe({ scope }: AuthAnswer, { expirationDate, maxAge }: AuthFlow) {
  return { expiration: expirationDate, maxAge, scope };
}

/**
 * Gives a handler for the end of a promise chain: it tracks and logs the error, and its null
 * becomes the result of the chain.
 */
function exceptionReport(prefix: string): (error: unknown) => null {
  return (error) => {
    trackRegistrationError(prefix + getErrorMessage(error));
    logger.error(prefix + getErrorMessage(error));
    return null;
  };
}
