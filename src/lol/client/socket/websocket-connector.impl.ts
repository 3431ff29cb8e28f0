import { BaseEventDispatcher } from '@corvantile/common/core/base-event-dispatcher';
import { getLogger } from '@corvantile/common/core/logger/logger';
import { LoggingCategory } from '@corvantile/common/core/logger/logging-category';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { Generation } from '@corvantile/framework/async/generation';
import { dispose } from '@corvantile/framework/disposable';
import { createLogger } from '@corvantile/framework/log-levels';
import type { Clock } from '@corvantile/framework/time/clock';
import type { WebSocket } from 'ws';
import { basicAuthorization, type LcuCredentials } from '../credentials/lcu-credentials';
import type { LcuHttpsAgent } from '../https/lcu-https-agent';
import { LcuWsOperationCode } from './frames';
import { startHeartbeat } from './heartbeat';

const logger = getLogger(LoggingCategory.OwWebsocketConnector);
const prefixed = createLogger(
  (level) =>
    (message, ...details) =>
      logger[level](`OW Websocket (ws) -> ${message}`, ...details),
);

const UPGRADE_LIMIT_MS = 15_000;

export const WebsocketConnectorEvent = { CONNECTED: 'CONNECTED', DISCONNECTED: 'DISCONNECTED' } as const;

type Events = Record<keyof typeof WebsocketConnectorEvent, []>;

/** One secure socket to the client. It never reconnects by itself: the next client has another port and password. */
export class WebsocketConnectorImpl extends BaseEventDispatcher<Events> {
  readonly #agent: LcuHttpsAgent;
  readonly #clock: Clock;
  readonly #handlers: {
    open?: () => void;
    message?: (text: string) => void;
    close?: () => void;
    error?: (error: Error) => void;
  } = {};
  readonly #attempts = new Generation();
  #wsConnection: WebSocket | undefined;
  #heartbeat: Disposable | undefined;
  #state: 'closed' | 'opening' | 'open' = 'closed';
  #wasWsConnected = false;

  constructor(agent: LcuHttpsAgent, clock: Clock) {
    super();
    this.#agent = agent;
    this.#clock = clock;
  }

  /** Takes the place of an earlier socket, unless that is still opening. */
  connect(credentials: LcuCredentials): void {
    logger.debug('Websocket -> new connect', { credentials: { ...credentials, password: '***' } });
    if (this.isConnecting()) return;
    if (this.#wsConnection) {
      prefixed.debug('refuse connection');
      this.disconnect();
    }
    this.#state = 'opening';
    this.#open(credentials).catch(() => {
      prefixed.debug('ws connect initialization failed');
      this.#state = 'closed';
    });
  }

  /** Without the event `DISCONNECTED`, which tells of a loss. */
  disconnect(): void {
    prefixed.debug('disconnect');
    this.#attempts.next();
    const socket = this.#wsConnection;
    this.#wsConnection = undefined;
    this.#state = 'closed';
    dispose(this.#heartbeat);
    if (!socket) return;
    try {
      // Closing a socket that is still opening raises an error, which would end up uncaught.
      socket.removeAllListeners().on('error', () => {});
      socket.close();
      this.#handlers.close?.();
    } catch (error) {
      prefixed.error('ws closing error', { error: getErrorMessage(error) });
    }
  }

  reset(): void {
    prefixed.debug('reset');
    this.#wasWsConnected = false;
  }

  subscribe(eventName: string): void {
    if (this.isConnected())
      this.#wsConnection?.send(JSON.stringify([LcuWsOperationCode.SUBSCRIBE, eventName]));
    else prefixed.error(`Unable to subscribe to event ${eventName}, there is no open ws connection`);
  }

  isConnectionExist(): boolean {
    return this.#wsConnection !== undefined;
  }

  isConnecting(): boolean {
    return this.#state === 'opening';
  }

  isConnected(): boolean {
    return this.#state === 'open';
  }

  /** Since the last `reset`. */
  wasConnected(): boolean {
    return this.#wasWsConnected;
  }

  onWsOpen(handler: () => void): void {
    this.#handlers.open = handler;
  }

  onWsMessage(handler: (text: string) => void): void {
    this.#handlers.message = handler;
  }

  onWsClose(handler: () => void): void {
    this.#handlers.close = handler;
  }

  onWsError(handler: (error: Error) => void): void {
    this.#handlers.error = handler;
  }

  async #open(credentials: LcuCredentials): Promise<void> {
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
      .on('close', () => this.#onClose())
      .on('error', (error) => this.#onError(error))
      .on('message', (data: Buffer) => data.length > 0 && this.#handlers.message?.(data.toString()));
  }

  #onOpen(socket: WebSocket): void {
    prefixed.debug('WS connected');
    this.#state = 'open';
    this.#wasWsConnected = true;
    this.#heartbeat = startHeartbeat(socket, this.#clock, prefixed);
    // The owner subscribes first: a listener that throws must not leave the socket deaf.
    this.#handlers.open?.();
    this.dispatchEvent(WebsocketConnectorEvent.CONNECTED);
  }

  #onClose(): void {
    const wasOpen = this.isConnected();
    this.#state = 'closed';
    if (!wasOpen) return;
    prefixed.debug('WS closed');
    if (this.#wasWsConnected) this.dispatchEvent(WebsocketConnectorEvent.DISCONNECTED);
    this.#handlers.close?.();
  }

  #onError(error: Error): void {
    if (this.isConnecting()) this.#state = 'closed';
    prefixed.error('onWsError', { error: error.message });
    this.#handlers.error?.(error);
  }
}
