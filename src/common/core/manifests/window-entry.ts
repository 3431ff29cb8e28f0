import { isAbsolute, relative, resolve, sep } from 'node:path';
import { pathToFileURL } from 'node:url';
import { DEPLOYMENT } from '@corvantile/corv-shared/common/consts/deployment';
import { COMMON_BRIDGE_SCRIPT } from '@corvantile/corv-shared/desktop/manifest/common-manifest';
import type { WindowConfig } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { joinUrl } from '@corvantile/framework/text/origins';
import type { BridgeScope } from '@corvantile/platform/runtime/bridge-scope';

/** What a window entry is read against. */
export interface AppFacts {
  readonly appFolder: string;
  readonly appOrigin: string;
  readonly version: string;
  readonly isPackaged: boolean;
}

export interface ResolvedWindowEntry {
  /** None for an entry that names no page. */
  pageUrl: string | undefined;
  bridgeScript: string;
  /** The app's local pages, and the web app if the entry points there. */
  bridgeScope: BridgeScope;
  pageArguments: string[];
}

/** Throws when the entry names a file outside the app folder: a downloaded manifest must not run local files. */
export function resolveWindowEntry(
  key: string,
  entry: WindowConfig,
  app: AppFacts,
  game?: string,
): ResolvedWindowEntry {
  return {
    pageUrl: pageUrlOf(entry, app),
    bridgeScript: insideAppFolder(app.appFolder, entry.preload ?? COMMON_BRIDGE_SCRIPT),
    bridgeScope: [pathToFileURL(app.appFolder).href, ...(entry.URL ? [app.appOrigin] : [])],
    pageArguments: [
      `--window_key=${key}`,
      `--version=${app.version}`,
      ...(entry.token ? [`--window_token=${entry.token}`] : []),
      ...(entry.type ? [`--window_type=${entry.type}`] : []),
      ...(app.isPackaged ? [] : ['--dev_mode=true']),
      ...(entry.file && !entry.URL ? localPageArguments(game) : []),
    ],
  };
}

function pageUrlOf({ URL: route, file }: WindowConfig, app: AppFacts): string | undefined {
  if (route) return joinUrl(app.appOrigin, route);
  return file ? localPageUrl(app.appFolder, file) : undefined;
}

export function localPageUrl(appFolder: string, file: string): string {
  return pathToFileURL(insideAppFolder(appFolder, file)).href;
}

/** What a page of the web app knows from its address and its own server. */
function localPageArguments(game: string | undefined): string[] {
  return [
    ...(game ? [`--window_game=${game}`] : []),
    `--cdn_url=${DEPLOYMENT.CDN_URL}`,
    `--game_data_mirror_url=${DEPLOYMENT.GAME_DATA_MIRROR_URL}`,
  ];
}

function insideAppFolder(appFolder: string, path: string): string {
  const resolved = resolve(appFolder, path);
  const way = relative(appFolder, resolved);
  if (way.split(sep)[0] === '..' || isAbsolute(way)) throw new Error(`"${path}" lies outside the app folder`);
  return resolved;
}
