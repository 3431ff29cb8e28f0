import type { LcuCredentials } from '../credentials/lcu-credentials';

/**
 * Follows the client's socket. Each change of a resource in `LcuUri` comes on the bus under its path, checked and
 * normalized; the socket's opening and loss come as `LOL_WS_CONNECTED` and `LOL_WS_DISCONNECTED`.
 */
export interface LcuRtdService {
  /** Returns before the socket is open. Needs no `stop` before it when a client has come back. */
  start(credentials: LcuCredentials): void;
  stop(): void;
  isConnecting(): boolean;
  isConnected(): boolean;
  /** Since the last `stop`. */
  wasConnected(): boolean;
  /** Always false: the app never reconnects by itself. */
  shouldBeConnected(): boolean;
}
