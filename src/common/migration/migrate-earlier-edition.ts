import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { jsonParseSafe } from '@corvantile/corv-shared/common/utils/encoding';
import type { Clock } from '@corvantile/framework/time/clock';
import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import type { System } from '@corvantile/platform/system/system.types';
import { showAppNotification } from '../core/app-notification';
import { writeFileAtomic } from '../core/files/atomic-write';
import { dirExists, fileExists, fileSizesIn } from '../core/files/files';
import { outwaitHolder } from '../core/files/held-files';
import { APP_SETTINGS_FILE, SECURE_STORE_FILE } from '../core/files/user-data-files';
import { getLogger } from '../core/logger/logger';
import { LoggingCategory } from '../core/logger/logging-category';
import { CLIPS_LIMIT } from '../services/store-service/store-keys';
import { StoreServiceImpl } from '../services/store-service/store-service.impl';
import { bytesToBase64 } from '../utils/encoding';
import type { EnvTable } from '../utils/env';
import { migrateAppSettings } from './migrate-app-settings';
import { clipsFolderOf, migrateHighlights } from './migrate-highlights';

/** A deployment that had an extension names its id as `EXTENSION_ID` in the environment table. */
const DEFAULT_EXTENSION_ID = 'corvantileextensionidsetbythedeployments';
/** In megabytes. */
const DEFAULT_CLIPS_LIMIT = 2000;
/** Where the player has his clips, if he has chosen a folder. Damaged settings tell it too. */
const CLIPS_FOLDER_ENTRY = /"lol-highlights-storage-path"\s*:\s*("(?:[^"\\]|\\.)*")/;
const FAILED = 'Migration to new version failed';

const logger = getLogger(LoggingCategory.Background);

export interface MigrationContext {
  runtime: Runtime;
  system: System;
  clock: Clock;
  envTable: EnvTable;
}

/**
 * Takes over what the earlier edition, an extension of the overlay platform's client, left on this machine.
 * It must be over before any service opens a file. Never fails.
 */
export async function migrateEarlierEdition(context: MigrationContext): Promise<void> {
  const { runtime, system, envTable } = context;
  if (!runtime.app.isPackaged) return;
  const appData = process.env.APPDATA;
  if (!appData) {
    // Only Windows has that folder, and the earlier edition ran nowhere else.
    if (system.platform !== 'win32') return;
    logger.error('unable to find AppData/Local');
    showAppNotification(runtime, FAILED);
    return;
  }
  const extensionPath = join('Overwolf', envTable.EXTENSION_ID || DEFAULT_EXTENSION_ID);
  try {
    if (!(await dirExists(join(appData, extensionPath)))) return;
    logger.info('extension found');
    await migrateFrom(join(runtime.app.paths.userData, '..', extensionPath), context);
  } catch (error) {
    logger.error('unable to migrate from OW extension', error);
    showAppNotification(runtime, FAILED);
  }
}

async function migrateFrom(extension: string, context: MigrationContext): Promise<void> {
  const { userData } = context.runtime.app.paths;
  const settings = { from: join(extension, 'app_settings'), to: join(userData, APP_SETTINGS_FILE) };
  const data = { from: join(extension, 'data'), to: join(userData, SECURE_STORE_FILE) };
  const [isDone, hasSettings] = await Promise.all([fileExists(settings.to), fileExists(settings.from)]);
  logger.info('electronAppSettings', settings.to, isDone);
  logger.info('extAppSettings', settings.from, hasSettings);
  logger.info('electronAppData', data.to);
  logger.info('extAppData', data.from);

  if (isDone) {
    logger.info('app_settings found. Not first run. Exit');
    // Highlights that an earlier start could not take over get another chance.
    await migrateHighlights(context.clock, extension, userData);
    return;
  }
  if (hasSettings) {
    logger.info('transfer app_settings');
    const clips = clipsFolderOf(extension);
    const isLimitKnown = await migrateAppSettings(context.clock, settings.from, settings.to, clips);
    if (!isLimitKnown) await assumeClipsLimit(clips, settings.from, context);
  }
  await migrateHighlights(context.clock, extension, userData);
  if (!(await fileExists(data.to)) && (await fileExists(data.from))) {
    logger.info('transfer auth data');
    await migrateSignInData(data.from, data.to, context);
  }
  showAppNotification(context.runtime, 'Migration to new version completed');
}

/** Twice what is there: a limit that was only lost must not cost the player his clips. */
async function assumeClipsLimit(
  clips: string,
  settings: string,
  { runtime, clock }: MigrationContext,
): Promise<void> {
  const [, chosen = ''] = CLIPS_FOLDER_ENTRY.exec(await readFile(settings, 'utf8')) ?? [];
  const folders = [clips, jsonParseSafe<string>(chosen) ?? clips];
  const bytes = Math.max(...(await Promise.all(folders.map(sizeOfClips))));
  await using store = new StoreServiceImpl(runtime, clock);
  await store.init();
  store.touch(CLIPS_LIMIT, Math.max(DEFAULT_CLIPS_LIMIT, Math.ceil((2 * bytes) / 1_000_000)));
}

/** In bytes. Each match has a folder with its number, and what else there is may be a whole drive. */
async function sizeOfClips(folder: string): Promise<number> {
  const matches = (await readdir(folder).catch(() => [])).filter(Number);
  const sizes = await Promise.all(matches.map((matchId) => fileSizesIn(join(folder, matchId))));
  return sizes.flat().reduce((total, size) => total + size, 0);
}

/** The extension protected the store's JSON text wrapped in a string literal. */
async function migrateSignInData(
  from: string,
  to: string,
  { runtime, system, clock }: MigrationContext,
): Promise<void> {
  const protectedBytes = Buffer.from(await outwaitHolder(clock, () => readFile(from, 'utf8')), 'base64');
  const literal = system.native.dpapiUnprotectBuffer(protectedBytes).toString();
  const json = literal.slice(1, -1).replaceAll('\\"', '"').replaceAll('\\\\', '\\');
  await writeFileAtomic(clock, to, bytesToBase64(runtime.encryption.encrypt(json)));
}
