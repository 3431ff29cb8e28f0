import { copyFile, readFile, rm, stat, writeFile } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import { DAY } from '@corvantile/corv-shared/common/consts/time';
import { InFlight } from '@corvantile/framework/async/in-flight';
import type { Logger } from '@corvantile/framework/log-levels';
import type { Clock } from '@corvantile/framework/time/clock';
import type { CapturePlatform } from '@corvantile/platform/capture/capture-platform.types';
import { fileExists, makeDir } from '../../core/files/files';
import { loadOcrModule } from './ocr';

export const ENGINE_FILES = ['oneocr.dll', 'oneocr.onemodel', 'onnxruntime.dll'];

/** Names the Snipping Tool that the files came from, and vouches for a whole copy. */
const VERSION_FILE = '.version';
/** Its modification time is that of the last update check. */
const CHECKED_FILE = '.checked';

const QUERY_LIMIT_MS = 10_000;
const SNIPPING_TOOL_QUERY = [
  '-NoProfile',
  '-NonInteractive',
  '-Command',
  '(Get-AppxPackage -Name Microsoft.ScreenSketch | Sort-Object Version -Descending | Select-Object -First 1).InstallLocation',
];
const FALLING_BACK = '— falling back to Windows.Media.Ocr';

export interface OneOcrSetup {
  helpers: CapturePlatform;
  clock: Pick<Clock, 'now'>;
  userData: string;
  logger?: Logger;
}

const runs = new InFlight<string | undefined, string>();

/** The folder with a copy of the Snipping Tool's recognition engine, if one is to be had. Never rejects. */
export function ensureOneOcrEngine(setup: OneOcrSetup): Promise<string | undefined> {
  const folder = join(setup.userData, 'oneocr');
  return runs.share(folder, async () => {
    if (setup.helpers.platform !== 'win32') return undefined;
    try {
      if (await firstMissing(folder, [VERSION_FILE, ...ENGINE_FILES])) return await copyEngine(setup, folder);
      checkForUpdate(setup, folder).catch(() => {});
      return folder;
    } catch (error) {
      setup.logger?.warn(`OneOCR: setup failed ${FALLING_BACK}`, error);
      return undefined;
    }
  });
}

async function copyEngine(
  { helpers, clock, logger }: OneOcrSetup,
  folder: string,
): Promise<string | undefined> {
  // The engine has many megabytes, and only this module uses it.
  loadOcrModule(helpers);
  const source = await findSnippingTool(helpers);
  const missing = source && (await firstMissing(source, ENGINE_FILES));
  if (!source || missing) {
    const problem = missing ? `${missing} missing in Snipping Tool` : 'Snipping Tool not found';
    logger?.warn(`OneOCR: ${problem} ${FALLING_BACK}`);
    return undefined;
  }

  await makeDir(folder);
  // One from an earlier copy would vouch for this one too, should it break off.
  await rm(join(folder, VERSION_FILE), { force: true });
  for (const name of ENGINE_FILES) await copyFile(join(source, name), join(folder, name));
  await writeFile(join(folder, VERSION_FILE), versionOf(source));
  await writeFile(join(folder, CHECKED_FILE), String(clock.now()));
  logger?.info('OneOCR: engine files copied', folder, versionOf(source));
  return folder;
}

/** The engine may be loaded by now, so a newer one only marks the folder as incomplete. */
async function checkForUpdate({ helpers, clock, logger }: OneOcrSetup, folder: string): Promise<void> {
  const checked = await stat(join(folder, CHECKED_FILE)).catch(() => undefined);
  if (checked && clock.now() - checked.mtimeMs < DAY) return;
  await writeFile(join(folder, CHECKED_FILE), String(clock.now()));

  const source = await findSnippingTool(helpers);
  if (!source) return;
  const copied = (await readFile(join(folder, VERSION_FILE), 'utf8')).trim();
  if (!copied || copied === versionOf(source)) return;
  await rm(join(folder, VERSION_FILE));
  logger?.info(
    'OneOCR: Snipping Tool updated; engine will refresh on next restart',
    copied,
    versionOf(source),
  );
}

async function findSnippingTool({ programs }: CapturePlatform): Promise<string | undefined> {
  const output = await programs
    .run('powershell', SNIPPING_TOOL_QUERY, { timeoutMs: QUERY_LIMIT_MS })
    .catch(() => undefined);
  const installLocation = output?.stdout.trim();
  return installLocation ? join(installLocation, 'SnippingTool') : undefined;
}

/** The name of the package's folder holds its version. */
function versionOf(snippingTool: string): string {
  return basename(dirname(snippingTool));
}

async function firstMissing(folder: string, names: readonly string[]): Promise<string | undefined> {
  const exist = await Promise.all(names.map((name) => fileExists(join(folder, name))));
  return names.find((_, index) => !exist[index]);
}
