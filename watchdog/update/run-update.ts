import { existsSync, mkdirSync } from 'node:fs';
import { dirname } from 'node:path';
import { codeOf, messageOf } from '../common/failures';
import type { Log } from '../common/line-log';
import { compareSemver } from './compare-semver';
import type { UpdaterFiles } from './files';
import { readAppVersion, readUpdateConfig } from './installed-app';
import {
  deleteOldInstallers,
  installerPathIn,
  isFullAddress,
  sha512OfFile,
  storeInstaller,
} from './installer-files';
import { hasRoom, noteDownload, wasOfNoUse } from './last-download';
import { acquireLockWithWait, LOCK_WAIT_TIMEOUT_MS } from './lock';
import { parseYml } from './parse-yml';
import { readPendingMeta, removePendingMeta, writePendingMetaAtomic } from './pending-record';
import { downloadToMemory, fetchWithTimeout, REQUEST_TIMEOUT_MS } from './requests';

export interface UpdateRun {
  files: UpdaterFiles;
  env: NodeJS.ProcessEnv;
  log: Log;
  requestTimeoutMs?: number;
  isGameRunning(): boolean;
}

interface Release {
  version: string;
  path: string;
  sha512: string;
  address: string;
}

/** In base64. A feed that is cut off in its last line would cost the whole download at every look. */
const DIGEST_LENGTH = 88;

/** A foreseen end of the run; its message is the log line. */
class Abort extends Error {}

/** No failure: the next look at the feed begins anew. */
class PutOff extends Abort {}

/** One update check; gives the exit code. The lock stays taken until the process exits. */
export async function runUpdate(run: UpdateRun): Promise<number> {
  const { files, log } = run;
  if (!(await acquireLockWithWait(files.lock, log))) {
    log(`could not acquire lock within ${LOCK_WAIT_TIMEOUT_MS}ms, abort`);
    return 0;
  }
  log(`lock acquired at ${files.lock}`);
  try {
    await checkFeed(run);
    return 0;
  } catch (error) {
    if (!(error instanceof Abort)) throw error;
    log(error.message);
    return error instanceof PutOff ? 0 : 1;
  }
}

async function checkFeed(run: UpdateRun): Promise<void> {
  const { files, env, log } = run;
  const appVersion = readAppVersion(files.packageDescription, env, log);
  if (!appVersion) throw new Abort('cannot get current app version, abort');
  log(`current app version: ${appVersion}`);

  const release = await fetchLatestRelease(run);
  withdrawInstaller(release.version, run);
  if (compareSemver(release.version, appVersion) <= 0) {
    log(`no update needed (current ${appVersion} >= remote ${release.version})`);
    return;
  }
  log(`update available: ${appVersion} -> ${release.version}`);
  await prepareInstaller(release, appVersion, run);
}

/** A release that its maker has taken back is a bad one, and the app's next start would install it. */
function withdrawInstaller(latest: string, { files, log }: UpdateRun): void {
  const prepared = existsSync(files.pending) && readPendingMeta(files.pending, log)?.version;
  if (!prepared || compareSemver(prepared, latest) <= 0) return;
  log(`version ${prepared} has been withdrawn, its installer is forgotten`);
  removePendingMeta(files.pending, log);
}

async function fetchLatestRelease(run: UpdateRun): Promise<Release> {
  const { files, env, log, requestTimeoutMs = REQUEST_TIMEOUT_MS } = run;
  const { base, channel } = readUpdateConfig(files.updateConfig, env, log);
  if (!base) throw new Abort('no base url available, abort');

  const feedAddress = `${base}/${channel}.yml`;
  log(`fetching ${feedAddress}`);
  const text = await fetchWithTimeout(feedAddress, requestTimeoutMs).catch(
    abortAs('failed to download latest.yml'),
  );
  const feed = parseYml(text);
  const { version, path, sha512 } = feed;
  if (!version || !path || sha512?.length !== DIGEST_LENGTH) {
    throw new Abort(`latest.yml missing required fields ${JSON.stringify(feed)}`);
  }
  log(`latest version: ${version}, installer: ${path}`);
  return { version, path, sha512, address: isFullAddress(path) ? path : `${base}/${path}` };
}

async function prepareInstaller(release: Release, appVersion: string, run: UpdateRun): Promise<void> {
  const { files, log } = run;
  const { version } = release;
  const path = installerPathIn(files.installers, release.path);
  if (!path) throw new Abort(`installer path leaves the installer folder, abort: ${release.path}`);
  createFolder(dirname(path), log);

  const record = readPendingMeta(files.pending, log);
  const isRecorded = record?.version === version && record.path === path;
  const isPrepared = isRecorded && existsSync(path);
  if (isPrepared) log(`installer already prepared for version ${version}`);
  else if ((await sha512OfFile(path)) === release.sha512) log('installer found on the disk');
  else {
    const isAsked = Boolean(run.env.ASKED_BY_USER);
    if (!isAsked && wasOfNoUse(files.lastDownload, release.sha512, isRecorded, dirname(path)))
      throw new PutOff('the same installer was of no use a few hours ago, download put off');
    await downloadFile(release, path, run).catch(abortAs('installer download failed'));
  }

  if (!isPrepared || record.appVersion !== appVersion) {
    const { silentInstall } = record ?? {};
    const next = { appVersion, path, version, sha512: release.sha512, silentInstall };
    const isWritten = writePendingMetaAtomic(files.pending, next, log);
    log(`pending-update.json ${isWritten ? 'written' : 'FAILED'}`);
  }
  deleteOldInstallers(files.installers, path, log);
  log('done');
}

/** A download would take the line from a match, which lags for as long. */
function giveWayToGame(run: UpdateRun): void {
  if (!run.env.ASKED_BY_USER && run.isGameRunning()) throw new PutOff('a game is running, download put off');
}

async function downloadFile({ address, sha512 }: Release, path: string, run: UpdateRun): Promise<void> {
  const { files, log, requestTimeoutMs = REQUEST_TIMEOUT_MS } = run;
  const note = (isStored: boolean, missingRoom?: number) =>
    noteDownload(files.lastDownload, { sha512, isStored, missingRoom }, log);
  giveWayToGame(run);
  log(`downloading installer from ${address}`);
  const download = await downloadToMemory(address, requestTimeoutMs, {
    onSize(size) {
      if (hasRoom(dirname(path), size)) return;
      note(false, size);
      throw new Error(`the disk has no room for its ${size} bytes`);
    },
    onProgress(progress) {
      log(`download progress: ${progress}`);
      giveWayToGame(run);
    },
  });
  try {
    if (download.sha512 !== sha512) {
      throw new Error(`Memory sha512 mismatch: expected ${sha512}, got ${download.sha512}`);
    }
    await storeInstaller(path, download, log);
  } catch (error) {
    note(false, codeOf(error) === 'ENOSPC' ? download.size : undefined);
    throw error;
  }
  note(true);
  log(`downloaded ${download.size} bytes, successfully verified on disk, sha512 ok`);
}

function createFolder(folder: string, log: Log): void {
  try {
    mkdirSync(folder, { recursive: true });
  } catch (error) {
    log('unable to create', folder, error);
  }
}

function abortAs(step: string): (error: unknown) => never {
  return (error) => {
    throw error instanceof Abort ? error : new Abort(`${step} ${messageOf(error)}`);
  };
}
