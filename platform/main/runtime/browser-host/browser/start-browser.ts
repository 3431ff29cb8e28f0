import { existsSync, lstatSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { isDeepStrictEqual } from 'node:util';
import { sleep } from '@corvantile/framework/time/waits';
import { realTime } from '../real-time';
import type { FoundBrowser } from './browser';
import { type BrowserEnd, BrowserProcess } from './browser-process';
import { launchArguments } from './launch-arguments';

const RETRY_MS = 200;
const PROFILE_IN_USE_CODE = 21;
const PROFILE_LOCK = process.platform === 'win32' ? 'lockfile' : 'SingletonLock';

/** How often a start is repeated that ended in this way, and for how long. */
const PATIENCE = {
  /** The browser of a run that was killed holds the profile for about two more seconds. */
  'profile in use': { tries: Infinity, ms: 15_000 },
  /** It hung or may not be debugged. */
  killed: { tries: 0, ms: Infinity },
  /** After its own update it may start itself anew. Any other browser is tried sooner than that. */
  'last one ended': { tries: 8, ms: Infinity },
  /** Now and then Windows refuses a start for no lasting reason. */
  failed: { tries: 1, ms: Infinity },
};

export class ProfileInUseError extends Error {}

/** Settles when the browser answers. */
export async function startBrowser(settings: FoundBrowser, userAgent: string | undefined) {
  const args = [...launchArguments(settings), ...(userAgent ? [`--user-agent=${userAgent}`] : [])];
  const begunAt = realTime.monotonic();
  for (let failures = 0; ; await sleep(realTime, RETRY_MS * Math.max(failures, 1), settings.signal)) {
    refuseOffers(settings.profileFolder);
    const start = await tryToStart(settings, args);
    if (!start.end) return start;
    const kind = kindOf(start.end, settings);
    const { tries, ms } = PATIENCE[kind];
    if (failures < tries && realTime.monotonic() - begunAt < ms) {
      if (kind !== 'profile in use') failures++;
      continue;
    }
    const { exitCode, signal, output } = start.end;
    const why = `${settings.executable} did not start (${signal ?? exitCode}): ${output.trim()}`;
    // A crash may have left the lock of a browser that hands over to nobody.
    throw exitCode === PROFILE_IN_USE_CODE ? new ProfileInUseError(why) : new Error(why);
  }
}

function kindOf(
  { exitCode, signal }: BrowserEnd,
  { profileFolder, isLast }: FoundBrowser,
): keyof typeof PATIENCE {
  if (signal === 'SIGKILL') return 'killed';
  if (exitCode === PROFILE_IN_USE_CODE) return 'profile in use';
  if (exitCode !== 0) return 'failed';
  // Without a lock it has handed over to nobody, such as a tool that sends Edge's starts elsewhere.
  const isHeld = lstatSync(join(profileFolder, PROFILE_LOCK), { throwIfNoEntry: false }) !== undefined;
  if (isHeld) return 'profile in use';
  return isLast ? 'last one ended' : 'failed';
}

async function tryToStart(settings: FoundBrowser, args: string[]) {
  let process: BrowserProcess | undefined;
  try {
    process = new BrowserProcess(settings.executable, args, settings);
    return { process, version: await process.root.send('Browser.getVersion') };
  } catch (error) {
    const end: BrowserEnd = (await process?.ended) ?? { exitCode: null, signal: null, output: String(error) };
    return { end };
  }
}

/**
 * Browsers lay their offers to translate and to save passwords over the app, and since Chromium 138 only their profile
 * can refuse them. A running one writes that file anew when it ends.
 */
function refuseOffers(profileFolder: string): void {
  const file = join(profileFolder, 'Default', 'Preferences');
  try {
    const preferences = (existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : {}) as {
      translate?: object;
      profile?: object;
    };
    const refusing = {
      ...preferences,
      translate: { ...preferences.translate, enabled: false },
      credentials_enable_service: false,
      // The older name of the same, should Edge still go by it.
      profile: { ...preferences.profile, password_manager_enabled: false },
    };
    if (isDeepStrictEqual(refusing, preferences)) return;
    mkdirSync(dirname(file), { recursive: true });
    writeFileSync(`${file}.new`, JSON.stringify(refusing));
    renameSync(`${file}.new`, file);
  } catch {
    // What to do with a damaged file is the browser's business.
  }
}
