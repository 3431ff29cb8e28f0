import { once } from 'node:events';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { PACKAGE_ALIASES } from '@corvantile/tools/project';
import { build } from 'vite';
import { onTestFinished } from 'vitest';
import type { Control } from '../../../control/control.types';
import { createSystem } from '../../../system/create-system';
import type { System } from '../../../system/system.types';
import type { StartOptions } from '../../app.types';
import type { WindowOptions } from '../../window.types';
import { createBrowserRuntime } from '../browser-runtime';
import type { PlayedCommands } from '../played/played-commands.types';

export const TWO_SCREENS = '{0,0 1600x900}{1600,0 1920x1080 devicePixelRatio=1.5}';

interface HostOptions {
  appData?: string;
  args?: string[];
  env?: NodeJS.ProcessEnv;
  isPlayed?: boolean;
  system?: System;
}

/** A runtime that is not started yet and quits with its test. */
export function createHost({
  appData = tempFolder(),
  args = [],
  env,
  isPlayed,
  system = createSystem(),
}: HostOptions = {}) {
  const exit = Promise.withResolvers<number>();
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
  onTestFinished(async () => {
    runtime.app.quit();
    await exit.promise;
  });
  const play = async <Name extends keyof PlayedCommands>(
    name: Name,
    ...args: Parameters<PlayedCommands[Name]>
  ) => (await commands.get(name)!(...(args as never))) as ReturnType<PlayedCommands[Name]>;
  return { ...runtime, appData, exited: exit.promise, play };
}

/** A started runtime, a site to show, and a way to open it with the tests' bridge script. */
export async function startHost(options: HostOptions & Partial<StartOptions> = {}) {
  const bridgeFolder = tempFolder();
  const host = createHost(options);
  host.messages.handleSync('greeting', () => 'welcome');
  const defaults = {
    appUserModelId: '',
    hardwareAcceleration: false,
    switches: {},
    userAgentSuffix: ' test-agent',
    trustedCertificateOrigins: [],
  };
  const [site] = await Promise.all([
    startSite(),
    host.app.start({ ...defaults, ...options }),
    buildBridgeScript(bridgeFolder),
  ]);

  const withBridge = (windowOptions?: Partial<WindowOptions>) => ({
    size: { width: 600, height: 400 },
    bridgeScript: join(bridgeFolder, 'bridge.js'),
    bridgeScope: [site.origin, pathToFileURL(tmpdir()).href],
    ...windowOptions,
  });
  const create = (windowOptions?: Partial<WindowOptions>) => host.windows.create(withBridge(windowOptions));
  const createOffscreen = (windowOptions?: Partial<WindowOptions>) =>
    host.windows.createOffscreen(withBridge(windowOptions));
  const open = async (path = '/page', windowOptions?: Partial<WindowOptions>) => {
    const window = create(windowOptions);
    window.show();
    await window.page.load(new URL(path, site.origin).href);
    return { window, page: window.page };
  };
  return { ...host, site, create, createOffscreen, open };
}

type Route = string | ((response: ServerResponse, request: IncomingMessage) => unknown);

async function startSite() {
  const routes: Record<string, Route> = {};
  const requests: IncomingMessage[] = [];
  const server = createServer((request, response) => {
    requests.push(request);
    const route = routes[request.url!.split('?')[0]!] ?? '<p>a page</p>';
    response.setHeader('content-type', 'text/html');
    if (typeof route === 'string') response.end(route);
    else route(response, request);
  }).listen(0, '127.0.0.1');
  await once(server, 'listening');
  onTestFinished(() => server.close().closeAllConnections());
  const { port } = server.address() as AddressInfo;
  return { routes, requests, origin: `http://127.0.0.1:${port}`, foreignOrigin: `http://localhost:${port}` };
}

function buildBridgeScript(outDir: string): Promise<unknown> {
  const entry = join(import.meta.dirname, 'bridge-script.fixture.ts');
  return build({
    configFile: false,
    logLevel: 'error',
    resolve: { alias: PACKAGE_ALIASES },
    build: {
      outDir,
      minify: false,
      lib: { entry, formats: ['iife'], name: 'bridge', fileName: () => 'bridge.js' },
    },
  });
}

/** The arguments of the next such event. */
export function next<Name extends string>(
  source: { once(name: Name, listener: (...args: unknown[]) => void): unknown },
  name: Name,
): Promise<unknown[]> {
  return new Promise((resolve) => source.once(name, (...args) => resolve(args)));
}

/** The names of these events, in the order in which they come from now on. */
export function record<Name extends string>(
  source: { on(name: Name, listener: () => void): unknown },
  ...names: Name[]
): Name[] {
  const heard: Name[] = [];
  for (const name of names) source.on(name, () => heard.push(name));
  return heard;
}
