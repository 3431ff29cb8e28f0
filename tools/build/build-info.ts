import { X509Certificate } from 'node:crypto';
import { existsSync } from 'node:fs';
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { readEnvConfig } from '@corvantile/common/services/env-service/env-config';
import type { EnvTable } from '@corvantile/common/utils/env';
import { isLogLevel, LogLevels } from '@corvantile/framework/log-levels';
import { fromRoot, readJson } from '../project.ts';

export const PRODUCT = readJson<{ productName: string; version: string }>(fromRoot('package.json'));

export interface BuildSettings {
  envTable: EnvTable;
  isPackaged?: boolean;
  version?: string;
}

/** Paths are appended to these, so they lose a slash at their end. */
const BASE_ADDRESSES = [
  'APP_ORIGIN',
  'AUTH_API_URL',
  'AUTH_WEB_URL',
  'CDN_URL',
  'GAME_DATA_MIRROR_URL',
  'HIGHLIGHT_THUMBNAILS_URL',
  'UNLEASH_URL',
];

/** The environment table of the deployment that the developer has named, if any. */
export function readDeployment(): EnvTable | undefined {
  const named = process.env.CORVANTILE_DEPLOYMENT;
  const file = named || fromRoot('deployment.json');
  if (!named && !existsSync(file)) return undefined;
  const table = readJson<EnvTable>(file);
  const faults = faultsOf(table);
  if (faults.length > 0) throw new Error([`${file} is no deployment yet:`, ...faults].join('\n- '));
  const entries = Object.entries(table as Record<string, string>);
  return Object.fromEntries(
    entries.map(([key, value]) => [key, BASE_ADDRESSES.includes(key) ? value.replace(/\/+$/, '') : value]),
  );
}

/** What would make a player's app end at its start, or show an empty window. */
function faultsOf(table: EnvTable): string[] {
  const missing: string[] = [];
  const noTexts = Object.keys(table).filter((key) => typeof table[key] !== 'string');
  readEnvConfig(table, (name) => table[name] || (missing.push(name), '0'));
  const badAddresses = Object.entries(table).filter(
    ([key, value]) => /_(URL|ORIGIN|API|DSN)$/.test(key) && value && !/^https?:\/\/\S+$/.test(value),
  );
  const { UPDATE_URL, GAME_LIVE_DATA_PORT = '2999' } = table;
  return [
    ...missing.map((key) => `${key} is missing`),
    ...noTexts.map((key) => `${key} must be a text, in quotes`),
    ...badAddresses.map(([key]) => `${key} must be a web address, such as https://app.example`),
    // Whoever controls the line could have a program of his own installed.
    ...(isSafeAddress(UPDATE_URL) ? [] : ['UPDATE_URL must begin with https://']),
    ...(/^[1-9]\d{0,4}$/.test(GAME_LIVE_DATA_PORT) && Number(GAME_LIVE_DATA_PORT) <= 65_535
      ? []
      : ['GAME_LIVE_DATA_PORT must be a port, such as 2999, or be left out']),
    ...(isLogLevel(String(table.APP_LOGGING_LEVEL ?? LogLevels.Debug))
      ? []
      : [`APP_LOGGING_LEVEL must be one of ${Object.values(LogLevels).join(', ')}`]),
    ...(isCertificate(table.GAME_ROOT_CERTIFICATE)
      ? []
      : ["GAME_ROOT_CERTIFICATE must hold the game maker's root certificate as PEM text"]),
  ];
}

/** Only this machine's own address may do without encryption. What is no address at all is another fault. */
function isSafeAddress(address = ''): boolean {
  if (!URL.canParse(address)) return true;
  const { protocol, hostname } = new URL(address);
  return protocol !== 'http:' || /^(localhost|127\.0\.0\.1|\[::1\])$/.test(hostname);
}

function isCertificate(text: unknown): boolean {
  try {
    return Boolean(new X509Certificate(String(text)));
  } catch {
    return false;
  }
}

/** Fixes a built app to one deployment. */
export async function writeBuildInfo(appFolder: string, settings: BuildSettings): Promise<void> {
  const { envTable, isPackaged = false, version = PRODUCT.version } = settings;
  const info = { name: PRODUCT.productName, version, isPackaged, RAW_ENV_OBJ: envTable };
  await writeFile(join(appFolder, 'build-info.json'), JSON.stringify(info, null, 2));
  // The updater reads nothing of the app's, so it learns the feed from a file of its own.
  if (isPackaged && envTable.UPDATE_URL) {
    const updateConfig = `url: ${envTable.UPDATE_URL}\nchannel: ${envTable.UPDATE_CHANNEL || 'latest'}\n`;
    await writeFile(join(appFolder, '..', '..', 'app-update.yml'), updateConfig);
  }
}
