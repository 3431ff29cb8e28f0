/*
 * Gives test pages the page runtime as the global `host` and sends uncaught errors and rejections
 * to the main side.
 */
import { connectPageRuntime } from '@corvantile/platform-page/connect-page-runtime';

// The bridge script of the host's tests: it hands the page everything that a bridge script has.

const runtime = connectPageRuntime();
/**
 * Filled from the start of this script, so a page can still read news that came before its own
 * code ran.
 */
const heard: unknown[][] = [];
runtime.on('news', (...args) => heard.push(args));
runtime.onPageError((error) => runtime.send('page-error', error));
runtime.onUnhandledRejection((reason) => runtime.send('page-rejection', reason));

runtime.exposeGlobal('host', {
  argv: runtime.argv,
  greeting: runtime.sendSync('greeting'),
  heard: () => heard,
  send: runtime.send.bind(runtime),
  sendSync: runtime.sendSync.bind(runtime),
  invoke: runtime.invoke.bind(runtime),
  on: runtime.on.bind(runtime),
  setZoomFactor: runtime.setZoomFactor.bind(runtime),
  call: (fn: (...args: unknown[]) => unknown, ...args: unknown[]) => fn(...args),
  isSame: (a: unknown, b: unknown) => a === b,
});
// Sent last, when the listeners and the global are in place.
runtime.send('hello', location.href);
