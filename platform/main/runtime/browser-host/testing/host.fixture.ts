/*
 * Builds whole runtimes for browser tests and clears them away afterwards. `startHost` goes from
 * `createHost` through `start` to `equip`, which adds a local web server and helpers that open
 * windows with the bridge script; `shareHost` does the same around one runtime that is started
 * once. Cleanup is registered through a `whenFinished` function that is passed along, so the same
 * code can serve a single test or a whole file.
 */
import { once } from 'node:events';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { pathToFileURL } from 'node:url';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { afterAll, onTestFinished } from 'vitest';
import type { Control } from '../../../control/control.types';
import { createSystem } from '../../../system/create-system';
import type { System } from '../../../system/system.types';
import type { StartOptions } from '../../app.types';
import type { WindowOptions } from '../../window.types';
import { createBrowserRuntime } from '../browser-runtime';
import type { PlayedCommands } from '../played/played-commands.types';
import { BRIDGE_SCRIPT } from './build-bridge-script.fixture';

/**
 * The second screen begins at x = 1600, right where the first ends, and has another scale, 1.5
 * instead of 1.
 */
export const TWO_SCREENS = '{0,0 1600x900}{1600,0 1920x1080 devicePixelRatio=1.5}';

interface HostOptions {
  appData?: string;
  args?: string[];
  env?: NodeJS.ProcessEnv;
  isPlayed?: boolean;
  system?: System;
}

export type WhenFinished = (end: () => void | Promise<void>) => void;

/** A runtime that is not started yet and quits with its test. */
export function createHost(options: HostOptions = {}, whenFinished: WhenFinished = onTestFinished) {
  const { appData = tempFolder(whenFinished), args = [], env, isPlayed, system = createSystem() } = options;
  const exit = Promise.withResolvers<number>();
  // Takes the place of a control connection: `handle` stores each command here and `play` calls it
  // directly.
  const commands = new Map<string, (...args: never) => unknown>();
  const control: Control = {
    handle: (name, handler) => (commands.set(name, handler), { [Symbol.dispose]() {} }),
    notify() {},
    connect() {},
  };
  const runtime = createBrowserRuntime({
    build: { name: 'Corvantile', version: '1.0.0', isPackaged: false, appFolder: appData },
    system,
    control: isPlayed ? control : undefined,
    ownProcess: {
      argv: ['node', 'bootstrap.js', ...args],
      env: {
        ...process.env,
        APPDATA: appData,
        XDG_CONFIG_HOME: appData,
        CORVANTILE_HEADLESS: '1',
        CORVANTILE_SCREENS: TWO_SCREENS,
        ...env,
      },
      exit: exit.resolve,
      on() {},
    },
  });
  // `quit()` only begins the end. The promise resolves when the runtime calls `ownProcess.exit`,
  // and without the wait the next cleanup could start while it is still running.
  whenFinished(async () => {
    runtime.app.quit();
    await exit.promise;
  });
  // Needs `isPlayed`: without it the runtime gets no control, the map stays empty and the call
  // fails.
  const play = async <Name extends keyof PlayedCommands>(
    name: Name,
    ...args: Parameters<PlayedCommands[Name]>
  ) => (await commands.get(name)!(...(args as never))) as ReturnType<PlayedCommands[Name]>;
  return { ...runtime, appData, exited: exit.promise, play };
}

/** A started runtime with a browser of its own, a site to show, and a way to open it with the tests' bridge script. */
export async function startHost(options: HostOptions & Partial<StartOptions> = {}) {
  const host = createHost(options);
  await start(host, options);
  return equip(host);
}

/**
 * Holds the promise, not the finished host, so that callers who come during the start wait for the
 * same one.
 */
let shared: Promise<ReturnType<typeof createHost>> | undefined;
const sharedEnds: (() => void | Promise<void>)[] = [];
afterAll(async () => {
  // Backwards and one at a time, so that what was registered later ends before what it may rest
  // on.
  for (const end of sharedEnds.toReversed()) await end();
});

/**
 * The same, but the runtime and its browser are those of all tests in the file that ask for it, which saves each a
 * start. For tests of windows, pages and messages: their windows and handlers go with them, all else stays.
 */
export async function shareHost(whenFinished: WhenFinished = onTestFinished) {
  shared ??= (async () => {
    const host = createHost({}, (end) => sharedEnds.push(end));
    await start(host);
    return host;
  })();
  const host = await shared;
  const handlers = new DisposableStack();
  whenFinished(() => {
    // Takes down every window of the shared runtime, so tests that share it must not run at the
    // same time.
    for (const window of host.windows.all()) window.destroy();
    handlers.dispose();
  });
  const { messages } = host;
  // The same host, except that each handler registered through it also goes on the stack of this
  // test. `use` returns what it is given, so callers can still dispose of a handler themselves.
  const hostOfTest: typeof host = {
    ...host,
    messages: {
      on: (channel, listener) => handlers.use(messages.on(channel, listener)),
      handle: (channel, handler) => handlers.use(messages.handle(channel, handler)),
      handleSync: (channel, handler) => handlers.use(messages.handleSync(channel, handler)),
      send: (...message) => messages.send(...message),
      prepare: (record) => messages.prepare(record),
    },
  };
  return equip(hostOfTest, whenFinished);
}

export function start(
  { app }: ReturnType<typeof createHost>,
  options?: Partial<StartOptions>,
): Promise<void> {
  return app.start({
    appUserModelId: '',
    hardwareAcceleration: false,
    switches: {},
    userAgentSuffix: ' test-agent',
    trustedCertificateOrigins: [],
    ...options,
  });
}

async function equip(host: ReturnType<typeof createHost>, whenFinished: WhenFinished = onTestFinished) {
  // The bridge script asks for this synchronously while it loads, so it must be there before the
  // first window. On a shared host it goes with the test, and the next one registers it again.
  host.messages.handleSync('greeting', () => 'welcome');
  const site = await startSite(whenFinished);
  const withBridge = (windowOptions?: Partial<WindowOptions>) => ({
    size: { width: 600, height: 400 },
    bridgeScript: BRIDGE_SCRIPT,
    bridgeScope: [site.origin, pathToFileURL(tmpdir()).href],
    ...windowOptions,
  });
  const create = (windowOptions?: Partial<WindowOptions>) => host.windows.create(withBridge(windowOptions));
  const createOffscreen = (windowOptions?: Partial<WindowOptions>) =>
    host.windows.createOffscreen(withBridge(windowOptions));
  const open = async (path = '/page', windowOptions?: Partial<WindowOptions>) => {
    const window = create(windowOptions);
    window.show();
    // A path is resolved against the site, while a full URL replaces it, so `open` can also show a
    // foreign page.
    await window.page.load(new URL(path, site.origin).href);
    return { window, page: window.page };
  };
  return { ...host, site, create, createOffscreen, open };
}

export type Route = string | ((response: ServerResponse, request: IncomingMessage) => unknown);

async function startSite(whenFinished: WhenFinished) {
  const routes: Record<string, Route> = {};
  const requests: IncomingMessage[] = [];
  const server = createServer((request, response) => {
    requests.push(request);
    // Looked up at each request and without the query: `/page?x=1` finds the route `/page`, even
    // if the test added it after the start. Other paths get a plain page.
    const route = routes[request.url!.split('?')[0]!] ?? '<p>a page</p>';
    response.setHeader('content-type', 'text/html');
    if (typeof route === 'string') response.end(route);
    else route(response, request);
  }).listen(0, '127.0.0.1');
  // Port 0 lets the system choose a free one, which is known only once the server listens.
  await once(server, 'listening');
  // `close()` alone would leave requests that are still waiting for an answer open.
  whenFinished(() => server.close().closeAllConnections());
  const { port } = server.address() as AddressInfo;
  return {
    routes,
    requests,
    origin: `http://127.0.0.1:${port}`,
    foreignOrigin: `http://localhost:${port}`,
    /** Whoever still waits for an answer gets none. */
    restart: () => server.closeAllConnections(),
  };
}

/** The arguments of the next such event. */
export function next<Name extends string>(
  source: { once(name: Name, listener: (...args: unknown[]) => void): unknown },
  name: Name,
): Promise<unknown[]> {
  // Listens at once, so call it before the action that causes the event and await it afterwards.
  return new Promise((resolve) => source.once(name, (...args) => resolve(args)));
}

/** The names of these events, in the order in which they come from now on. */
export function record<Name extends string>(
  source: { on(name: Name, listener: () => void): unknown },
  ...names: Name[]
): Name[] {
  // Returned while still empty; it grows as the events come, so look at it after they have.
  const heard: Name[] = [];
  for (const name of names) source.on(name, () => heard.push(name));
  return heard;
}
