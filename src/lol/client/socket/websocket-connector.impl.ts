import { BaseEventDispatcher } from '@corvantile/common/core/base-event-dispatcher';
import type { LocalApiAgent } from '@corvantile/common/core/local-api/local-api-agent';
import {
  basicAuthorization,
  type LocalApiCredentials,
} from '@corvantile/common/core/local-api/local-api-credentials';
import { getLogger } from '@corvantile/common/core/logger/logger';
import { LoggingCategory } from '@corvantile/common/core/logger/logging-category';
import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { Generation } from '@corvantile/framework/async/generation';
import { dispose } from '@corvantile/framework/disposable';
import { createLogger } from '@corvantile/framework/log-levels';
import type { Clock } from '@corvantile/framework/time/clock';
import { TryAgain } from '@corvantile/framework/time/try-again';
import type { WebSocket } from 'ws';
import { SUBSCRIBE } from './frames';
import { startHeartbeat } from './heartbeat';

const logger = getLogger(LoggingCategory.OwWebsocketConnector);
const prefixed = createLogger(
  (level) =>
    (message, ...details) =>
      logger[level](`OW Websocket (ws) -> ${message}`, ...details),
);

const UPGRADE_LIMIT_MS = 15_000;
/** Quicker than `IN_MATCH`: a champion select is over within a minute or two. */
const PACE = { firstMs: 1000, longestMs: 10_000 };

export const WebsocketConnectorEvent = { CONNECTED: 'CONNECTED', DISCONNECTED: 'DISCONNECTED' } as const;

type Events = Record<keyof typeof WebsocketConnectorEvent, []>;

/** One secure socket to the client. One that is refused or lost is opened anew, for as long as it is wanted. */
export class WebsocketConnectorImpl extends BaseEventDispatcher<Events> {
  readonly #agent: LocalApiAgent;
  readonly #clock: Clock;
  readonly #handlers: { open?: () => void; message?: (text: string) => void } = {};
  readonly #attempts = new Generation();
  /** What has failed since the socket was last open. */
  readonly #tryAgain: TryAgain;
  /** The credentials for the socket that is wanted. */
  #credentials: LocalApiCredentials | undefined;
  #wsConnection: WebSocket | undefined;
  #heartbeat: Disposable | undefined;
  #isOpen = false;
  #wasWsConnected = false;

  constructor(agent: LocalApiAgent, clock: Clock) {
    super();
    this.#agent = agent;
    this.#clock = clock;
    this.#tryAgain = new TryAgain(clock, PACE);
  }

  /** Takes the place of an earlier socket, unless that leads to the same client. */
  connect(credentials: LocalApiCredentials): void {
    logger.debug('Websocket -> new connect', { credentials: { ...credentials, password: '***' } });
    if (isDeepEqual(credentials, this.#credentials)) return;
    if (this.#credentials) {
      prefixed.debug('refuse connection');
      this.disconnect();
    }
    this.#credentials = credentials;
    this.#open(credentials);
  }

  /** Without the event `DISCONNECTED`, which tells of a loss. */
  disconnect(): void {
    prefixed.debug('disconnect');
    this.#attempts.next();
    const socket = this.#wsConnection;
    this.#wsConnection = this.#credentials = undefined;
    this.#isOpen = false;
    this.#tryAgain.reset();
    dispose(this.#heartbeat);
    if (!socket) return;
    try {
      // Closing a socket that is still opening raises an error, which would end up uncaught.
      socket.removeAllListeners().on('error', () => {});
      socket.close();
    } catch (error) {
      prefixed.error('ws closing error', { error: getErrorMessage(error) });
    }
  }

  reset(): void {
    prefixed.debug('reset');
    this.#wasWsConnected = false;
  }

  subscribe(eventName: string): void {
    if (this.isConnected()) this.#wsConnection?.send(JSON.stringify([SUBSCRIBE, eventName]));
    else prefixed.error(`Unable to subscribe to event ${eventName}, there is no open ws connection`);
  }

  /** For the first time. Of a client that was lost, or refused, nobody knows whether it is still there. */
  isConnecting(): boolean {
    return this.#credentials !== undefined && !this.#isOpen && !this.#tryAgain.hasFailed;
  }

  isConnected(): boolean {
    return this.#isOpen;
  }

  /** Since the last `reset`. */
  wasConnected(): boolean {
    return this.#wasWsConnected;
  }

  /** Whether it was refused or lost, and is being tried again. */
  shouldBeConnected(): boolean {
    return this.#tryAgain.hasFailed;
  }

  onWsOpen(handler: () => void): void {
    this.#handlers.open = handler;
  }

  onWsMessage(handler: (text: string) => void): void {
    this.#handlers.message = handler;
  }

  #open(credentials: LocalApiCredentials): void {
    this.#create(credentials).catch((error: unknown) => {
      prefixed.error('ws connect initialization failed', { error: getErrorMessage(error) });
      this.#onClose(credentials);
    });
  }

  async #create(credentials: LocalApiCredentials): Promise<void> {
    const isWanted = this.#attempts.next();
    // Loaded here, so that a start without a client does not pay for it.
    const ws = await import('ws');
    if (!isWanted()) return;
    const { port, address, username } = credentials;
    const details = { port, address, username, secured: true, protocols: ['wamp'] };
    logger.debug('OW Websocket -> initialize socket connection', details);
    const socket = new ws.WebSocket(`wss://127.0.0.1:${port}/`, {
      agent: this.#agent,
      headers: { Authorization: basicAuthorization(credentials) },
      handshakeTimeout: UPGRADE_LIMIT_MS,
    });
    this.#wsConnection = socket
      .on('open', () => this.#onOpen(socket))
      // Also follows every error.
      .on('close', () => this.#onClose(credentials))
      .on('error', (error) => prefixed.error('onWsError', { error: error.message }))
      .on('message', (data: Buffer) => data.length > 0 && this.#handlers.message?.(data.toString()));
  }

  #onOpen(socket: WebSocket): void {
    prefixed.debug('WS connected');
    this.#isOpen = this.#wasWsConnected = true;
    this.#tryAgain.reset();
    this.#heartbeat = startHeartbeat(socket, this.#clock, prefixed);
    // The owner subscribes first: a listener that throws must not leave the socket deaf.
    this.#handlers.open?.();
    this.dispatchEvent(WebsocketConnectorEvent.CONNECTED);
  }

  #onClose(credentials: LocalApiCredentials): void {
    const wasOpen = this.#isOpen;
    this.#isOpen = false;
    this.#wsConnection = undefined;
    dispose(this.#heartbeat);
    this.#tryAgain.later(() => this.#open(credentials));
    if (!wasOpen) return;
    prefixed.debug('WS closed');
    this.dispatchEvent(WebsocketConnectorEvent.DISCONNECTED);
  }
}
