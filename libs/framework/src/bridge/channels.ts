/** The messages between the main process and a page. Bus events travel on a channel named after their type. */
export const Channel = {
  /** Page to main, synchronous: service key. */
  ServiceRequest: 'service-resolver',
  /** Page to main, synchronous: game, window type. */
  GameBridgeRequest: 'game-resolver',
  /** Page to main, answered: reference number, arguments. */
  CallRequest: 'resolve',
  /** Main to page: reference number, request id, arguments. */
  WindowCall: 'RPC',
  /** Page to main: request id, result, failure text. */
  CallAnswer: 'RPC-response',
  /** Either way: a reference number that the sender can no longer call. */
  Release: 'RPC-release',
  Ping: 'RPC-ping',
  /** Page to main: window key. */
  Heartbeat: 'RPC-heartbeat',
  /** Page to main: window key, level, arguments. */
  PageLog: 'renderer-log',
  /** Page to main: an event of the page's error client, as JSON text. */
  ErrorReport: 'renderer-error-report',
  /** Page to main: event type. */
  Subscribe: 'bus-subscribe',
  Unsubscribe: 'bus-unsubscribe',
  /** Main to an overlay page: zoom factor. */
  OverlayZoom: 'overlay-zoom',
} as const;
