import type { LocalApiCredentials } from '@corvantile/common/core/local-api/local-api-credentials';

/**
 * Follows the client's socket. Each change of a resource in `LcuUri` comes on the bus under its path, checked and
 * normalized; the socket's opening and loss come as `LOL_WS_CONNECTED` and `LOL_WS_DISCONNECTED`.
 */
export interface LcuSocketService {
  /**
   * Returns before the socket is open. One that is refused or lost is opened anew until `stop`, and what was missed
   * is announced then. Needs no `stop` before it when a client has come back.
   */
  start(credentials: LocalApiCredentials): void;
  stop(): void;
  /** For the first time. */
  isConnecting(): boolean;
  isConnected(): boolean;
  /** Since the last `stop`. */
  wasConnected(): boolean;
  /** Whether it was refused or lost, and is being tried again. */
  shouldBeConnected(): boolean;
}
