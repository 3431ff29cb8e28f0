import { globSync } from 'node:fs';
import { cp, rm } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { EnvTable } from '@corvantile/common/utils/env';
import { DEPLOYMENT } from '@corvantile/corv-shared/common/consts/deployment';
import { build, type InlineConfig, mergeConfig, type Plugin } from 'vite';
import { fromRoot, PACKAGE_ALIASES } from '../project.ts';
import { type BuildOutput, copyLicense, copyLicenses } from './licenses.ts';

/** They bring binaries, and stay packages beside the bundle. */
export const NATIVE_PACKAGES = ['koffi', 'classic-level'];

/** Where each folder of `pages` lies in the built app: the manifests name these places. */
const BUILT_PAGES = {
  'about-window': 'common/windows/about-window',
  'debug-overlay': 'common/windows/debug-overlay',
  'lol-overlay': 'lol/windows/overlay',
  offline: 'common/windows/offline',
  'tft-overlay': 'tft/windows/overlay',
};
const BUILT_TRANSLATIONS = 'common/windows/corv-web-root/lang-ng';
const PAGE_BUILD_ENV = { VITE_IS_DESKTOP: 'true', VITE_IS_ELECTRON_DESKTOP: 'true' };

/** Styles bring them, so no bundle lists them among its modules. */
const BUNDLED_FONTS = ['roboto', 'oswald'];

/** They run in processes and threads of their own. */
const WINDOWS_SCRIPTS = [
  'platform/main/system/tray/tray-script.ts',
  'platform/main/system/folder-dialog/folder-dialog-script.ts',
  'platform/main/overlay/windows/presenter/presenter-script.ts',
  'platform/main/overlay/windows/games/game-watch-script.ts',
];

/** Leads a debugger to this checkout's sources, wherever the built app lies. */
const SOURCE_MAPS: InlineConfig = {
  build: {
    sourcemap: true,
    rolldownOptions: {
      output: { sourcemapPathTransform: (source, map) => pathToFileURL(join(dirname(map), source)).href },
    },
  },
};

function bundle(outDir: string, config: InlineConfig, more: InlineConfig = {}): Promise<BuildOutput> {
  const base: InlineConfig = {
    configFile: false,
    root: fromRoot(),
    publicDir: false,
    logLevel: 'warn',
    resolve: { alias: PACKAGE_ALIASES },
    // Unminified, so that a stack in a player's log can be read.
    build: {
      outDir,
      emptyOutDir: false,
      target: 'esnext',
      minify: false,
      reportCompressedSize: false,
      modulePreload: false,
      rolldownOptions: { checks: { pluginTimings: false } },
    },
  };
  return build(mergeConfig(mergeConfig(base, config), more));
}

/** Only the public addresses that shared code needs: the rest of the table never enters a bundle. */
function addressesOf(envTable: EnvTable): InlineConfig['define'] {
  const addresses = Object.entries(envTable).filter(
    ([key, value]) => value && Object.hasOwn(DEPLOYMENT, key),
  );
  return { __DEPLOYMENT_ADDRESSES__: JSON.stringify(Object.fromEntries(addresses)) };
}

export function bundleForNode(
  entry: string,
  outDir: string,
  { alone }: { alone: boolean },
  more?: InlineConfig,
): Promise<BuildOutput> {
  const config: InlineConfig = {
    ssr: { noExternal: true, external: NATIVE_PACKAGES },
    build: {
      ssr: fromRoot(entry),
      rolldownOptions: {
        output: { entryFileNames: '[name].js', chunkFileNames: 'chunks/[name].js', codeSplitting: !alone },
      },
    },
  };
  return bundle(outDir, config, more);
}

/** One file, since a bridge script can load nothing. */
export function bundleBridgeScript(entry: string, outDir: string, more?: InlineConfig): Promise<BuildOutput> {
  const lib = {
    entry: fromRoot(entry),
    formats: ['iife' as const],
    name: 'preload',
    fileName: () => 'preload.js',
  };
  return bundle(outDir, { build: { lib } }, more);
}

/** A page that is opened as a file may load neither modules nor anything marked `crossorigin`. */
const openedAsFile: Plugin = {
  name: 'opened-as-file',
  transformIndexHtml: {
    order: 'post',
    handler: (html) => html.replaceAll('type="module"', 'defer').replaceAll(' crossorigin', ''),
  },
};

export function bundleLocalPage(root: string, outDir: string, more?: InlineConfig): Promise<BuildOutput> {
  const config: InlineConfig = {
    // Whoever starts the build, tests included, gets the React that players get.
    define: {
      'process.env.NODE_ENV': '"production"',
      __BUILD_ENV__: JSON.stringify(PAGE_BUILD_ENV),
    },
    oxc: { jsx: { development: false } },
    root,
    base: './',
    plugins: [openedAsFile],
    build: {
      cssCodeSplit: false,
      rolldownOptions: { input: join(root, 'index.html'), output: { format: 'iife' } },
    },
  };
  return bundle(outDir, config, more);
}

/** Everything that runs, with nothing of a deployment's settings but its public addresses. */
export async function buildApp(
  appFolder: string,
  envTable: EnvTable = {},
  { hasSourceMaps = false } = {},
): Promise<void> {
  const maps = hasSourceMaps ? SOURCE_MAPS : {};
  const define = addressesOf(envTable);
  await rm(appFolder, { recursive: true, force: true });
  const licenses = join(appFolder, 'licenses');
  const bundles = await Promise.all([
    bundleForNode(
      'src/bootstrap.ts',
      appFolder,
      { alone: false },
      { ...maps, define: { ...define, __IS_MAIN_PROCESS__: 'true' } },
    ),
    bundleForNode('watchdog/watchdog.ts', join(appFolder, 'watchdog'), { alone: true }, maps),
    bundleForNode('watchdog/updater.ts', join(appFolder, 'watchdog'), { alone: true }, maps),
    ...WINDOWS_SCRIPTS.map((script) => bundleForNode(script, appFolder, { alone: true }, maps)),
    bundleBridgeScript('pages/bridge-script/bridge-script.ts', join(appFolder, 'common/windows'), maps),
    ...Object.entries(BUILT_PAGES).map(([page, place]) =>
      bundleLocalPage(fromRoot('pages', page), join(appFolder, place), { ...maps, define }),
    ),
  ]);
  await copyLicenses(bundles, licenses);
  for (const font of BUNDLED_FONTS) await copyLicense(fromRoot('node_modules/@fontsource', font), licenses);
  for (const folder of globSync('pages/translations', { cwd: fromRoot() }))
    await cp(fromRoot(folder), join(appFolder, BUILT_TRANSLATIONS), { recursive: true });
}

/** What of the stand-ins runs outside their own process: the web app's pages, the game's window and the capture helpers. */
export async function buildStandIns(outDir: string): Promise<void> {
  const root = fromRoot('stand-ins/web-app/page');
  const input = globSync('*.html', { cwd: root }).map((page) => join(root, page));
  await Promise.all([
    bundle(join(outDir, 'pages'), { root, build: { emptyOutDir: true, rolldownOptions: { input } } }),
    bundle(join(outDir, 'game-window'), {
      root: fromRoot('stand-ins/game-window/page'),
      build: { emptyOutDir: true },
    }),
    bundleForNode('stand-ins/capture-helpers/programs/run-helper.ts', outDir, { alone: true }),
  ]);
}
