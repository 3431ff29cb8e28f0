/*
 * Checks the feed once, under a lock that keeps other updaters out, and leaves a verified
 * installer with a record of it. The installed version and the release decide whether there is
 * anything to do; then a prepared or stored file is used if its digest fits, and only otherwise is
 * one downloaded. Expected ends are thrown as Abort from any depth and become a log line and an
 * exit code at the top. The record is written after the installer is in place, and old installers
 * are deleted last.
 */
import { existsSync, mkdirSync } from 'node:fs';
import { dirname } from 'node:path';
import { sha512OfFile } from '@corvantile/installers/digest';
import { codeOf, messageOf } from '../common/failures';
import type { Log } from '../common/line-log';
import { Abort, PutOff } from './abort';
import { compareSemver } from './compare-semver';
import { fetchLatestRelease, type Release } from './feed';
import { readAppVersion } from './installed-app';
import { deleteOldInstallers, installerPathIn, storeInstaller } from './installer-files';
import { hasRoom, noteDownload, wasOfNoUse } from './last-download';
import { acquireLockWithWait, LOCK_WAIT_TIMEOUT_MS } from './lock';
import { readPendingMeta, removePendingMeta, writePendingMetaAtomic } from './pending-record';
import { downloadToMemory, REQUEST_TIMEOUT_MS } from './requests';
import type { UpdateRun } from './update-run';

/** One update check; gives the exit code. The lock stays taken until the process exits. */
export async function runUpdate(run: UpdateRun): Promise<number> {
  const { files, log } = run;
  // Another updater that is still busy is no failure, hence exit code 0 after the wait.
  if (!(await acquireLockWithWait(files.lock, log))) {
    log(`could not acquire lock within ${LOCK_WAIT_TIMEOUT_MS}ms, abort`);
    return 0;
  }
  log(`lock acquired at ${files.lock}`);
  try {
    await checkFeed(run);
    return 0;
  } catch (error) {
    // Only planned ends become exit codes; anything else goes on to the caller. PutOff is an Abort
    // too, but one that counts as success.
    if (!(error instanceof Abort)) throw error;
    log(error.message);
    return error instanceof PutOff ? 0 : 1;
  }
}

async function checkFeed(run: UpdateRun): Promise<void> {
  const { files, env, log, wanted = 'newer' } = run;
  // An installer that was cut off may have left no version.
  const appVersion = readAppVersion(files.packageDescription, env, log) ?? (wanted === 'any' ? '0.0.0' : '');
  if (!appVersion) throw new Abort('cannot get current app version, abort');
  log(`current app version: ${appVersion}`);

  const release = await fetchLatestRelease(run);
  // With the app at 1.1.0, a release 1.0.0 is wanted under 'any', perhaps under 'other', and not
  // under 'newer'.
  const isWanted =
    wanted === 'any' ||
    compareSemver(release.version, appVersion) > 0 ||
    (wanted === 'other' && isOther(release, appVersion, run));
  // Has to come before the return below, since a withdrawn release often shows by there being
  // nothing newer on offer.
  forgetWithdrawn(release.version, isWanted, run);
  if (!isWanted) {
    log(`no update needed (current ${appVersion} >= remote ${release.version})`);
    return;
  }
  log(`update available: ${appVersion} -> ${release.version}`);
  await prepareInstaller(release, appVersion, run);
}

/** Any installer will do but the one that has brought this version, as far as is known. */
function isOther(release: Release, appVersion: string, { files, log }: UpdateRun): boolean {
  const { version, sha512 } = readPendingMeta(files.pending, log) ?? {};
  // False only if the release has the app's version and the record names that version with the
  // same digest. Without a record its version is undefined, so the release counts as another one.
  return release.version !== appVersion || version !== appVersion || sha512 !== release.sha512;
}

/**
 * A release that its maker has taken back is a bad one, and the app's next start would install it. An earlier one serves
 * until the latest is prepared.
 */
function forgetWithdrawn(latest: string, isWanted: boolean, { files, log }: UpdateRun): void {
  const prepared = existsSync(files.pending) && readPendingMeta(files.pending, log)?.version;
  // With 1.1.0 prepared, a wanted 1.2.0 leaves the record alone, whereas a latest 1.0.0 removes
  // it.
  if (!prepared || prepared === latest || (isWanted && compareSemver(prepared, latest) < 0)) return;
  log(`version ${prepared} has been withdrawn, its installer is forgotten`);
  removePendingMeta(files.pending, log);
}

async function prepareInstaller(release: Release, appVersion: string, run: UpdateRun): Promise<void> {
  const { files, log } = run;
  const { version } = release;
  const path = installerPathIn(files.installers, release.path);
  if (!path) throw new Abort(`installer path leaves the installer folder, abort: ${release.path}`);
  createFolder(dirname(path), log);

  const record = readPendingMeta(files.pending, log);
  // The path counts too: the same version under another file name is not what the record
  // describes.
  const isRecorded = record?.version === version && record.path === path;
  const isPrepared = isRecorded && record.sha512 === release.sha512 && existsSync(path);
  if (isPrepared) log(`installer already prepared for version ${version}`);
  else if ((await sha512OfFile(path)) === release.sha512) log('installer found on the disk');
  else {
    const { isPatient = !run.env.ASKED_BY_USER, wanted = 'newer' } = run;
    const { sha512 } = release;
    // The digest identifies the installer, so a new file under the same version gets its own
    // chance.
    const next = { sha512, isRecorded, folder: dirname(path), isAppFailing: wanted !== 'newer' };
    if (isPatient && wasOfNoUse(files.lastDownload, next))
      throw new PutOff('the same installer was of no use a while ago, download put off');
    await downloadFile(release, path, run).catch(abortAs('installer download failed'));
  }

  // The app may have changed its version while the installer stayed the same; then just the record
  // is renewed, with silentInstall carried over.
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
  if (!run.env.ASKED_BY_USER && run.computer.isGameRunning())
    throw new PutOff('a game is running, download put off');
}

async function downloadFile({ address, sha512 }: Release, path: string, run: UpdateRun): Promise<void> {
  const { files, log, requestTimeoutMs = REQUEST_TIMEOUT_MS } = run;
  // Remembers how this installer fared, for the decision in a later run whether to load it again.
  const note = (isStored: boolean, missingRoom?: number) =>
    noteDownload(files.lastDownload, { sha512, isStored, missingRoom }, log);
  giveWayToGame(run);
  log(`downloading installer from ${address}`);
  const download = await downloadToMemory(address, requestTimeoutMs, {
    // The size is 0 if the server announces none.
    onSize(size) {
      if (hasRoom(dirname(path), size)) return;
      note(false, size);
      throw new Error(`the disk has no room for its ${size} bytes`);
    },
    onProgress(progress) {
      log(`download progress: ${progress}`);
      // Throwing here ends the running download; its pieces are only in memory, so no file has to
      // be cleared away.
      giveWayToGame(run);
    },
  });
  // Only a wrong digest or failed storing is noted here. A broken connection or a game ends the
  // download above and leaves no note against the installer.
  try {
    if (download.sha512 !== sha512) {
      throw new Error(`Memory sha512 mismatch: expected ${sha512}, got ${download.sha512}`);
    }
    await storeInstaller(path, download, log);
  } catch (error) {
    // The size is kept only if the disk was full; for other failures room was not the reason.
    note(false, codeOf(error) === 'ENOSPC' ? download.size : undefined);
    throw error;
  }
  note(true);
  log(`downloaded ${download.size} bytes, successfully verified on disk, sha512 ok`);
}

/**
 * A failure is only logged here; if the folder is really missing, storing the installer will fail.
 */
function createFolder(folder: string, log: Log): void {
  try {
    mkdirSync(folder, { recursive: true });
  } catch (error) {
    log('unable to create', folder, error);
  }
}

function abortAs(step: string): (error: unknown) => never {
  // An Abort passes unchanged, so that a PutOff from within the download keeps its exit code 0.
  return (error) => {
    throw error instanceof Abort ? error : new Abort(`${step} ${messageOf(error)}`);
  };
}
