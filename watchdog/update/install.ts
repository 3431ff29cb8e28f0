import { existsSync } from 'node:fs';
import { isIntact } from '@corvantile/installers/digest';
import { INSTALLER_AT_WORK, type Occasion } from '@corvantile/installers/install-request';
import { hasHadItsStart, isDue, type PendingRecord } from '@corvantile/installers/pending-record';
import { isInstallerAtWork, noteStartedInstaller } from '@corvantile/installers/started-installer';
import { ignoringFailure, messageOf } from '../common/failures';
import { compareSemver } from './compare-semver';
import { fetchLatestRelease, type Release } from './feed';
import { readAppVersion } from './installed-app';
import { tryAcquireLock } from './lock';
import { readPendingMeta, removePendingMeta, writePendingMetaAtomic } from './pending-record';
import { runUpdate } from './run-update';
import type { UpdateRun } from './update-run';

/** How long a start of the app waits for the feed. */
const LOOK_LIMIT_MS = 3000;

export interface InstallRequest {
  occasion: Occasion;
  /** An installer has begun this, and not the player: it would go on so, without end. */
  isByInstaller: boolean;
}

/**
 * The only place that starts an installer unasked. Gives the exit code. The lock stays taken until the process exits, so
 * that two quick clicks start one.
 */
export async function installUpdate(run: UpdateRun, request: InstallRequest): Promise<number> {
  const { files, log, computer } = run;
  if (!tryAcquireLock(files.installLock, log)) log('another updater is about to install');
  else if (isInstallerAtWork(files.startedInstaller, Date.now(), computer.isRunning)) {
    log('an installer is still at work');
    return INSTALLER_AT_WORK;
  } else if (await mayInstall(run, request)) {
    const record = await chooseInstaller(run, request);
    // A download takes long enough for the player to start something.
    if (record && (await mayInstall(run, request)) && (await start(record, run))) return INSTALLER_AT_WORK;
  }
  return 0;
}

async function mayInstall({ computer, log }: UpdateRun, { occasion }: InstallRequest): Promise<boolean> {
  // Whatever kept it from loading was over soon, and the player has started it again.
  if (occasion !== 'starting' && (await computer.isAppRunning())) log('the app runs after all');
  else if (computer.isGameRunning()) log('a game is running, the installer waits for a later start');
  else return true;
  return false;
}

async function chooseInstaller(run: UpdateRun, request: InstallRequest): Promise<PendingRecord | undefined> {
  const { files, log } = run;
  const { occasion, isByInstaller } = request;
  const appVersion = readAppVersion(files.packageDescription, {}, log) ?? '';
  let record = await readSoundRecord(run);
  if (occasion !== 'broken' && !(record && isMeantFor(appVersion, record))) {
    log('no other version is prepared');
    return undefined;
  }
  const latest = await askFeed(run);
  if (occasion === 'broken' && !(record && isLatest(record, latest))) {
    await runUpdate({ ...run, wanted: 'any' });
    record = await readSoundRecord(run);
  }
  if (!record) return undefined;

  // An app that works can wait for the latest one. Any other takes what there is, if its maker hasn't taken it back.
  const isGood =
    occasion === 'starting'
      ? isLatest(record, latest)
      : !latest || compareSemver(record.version, latest.version) <= 0;
  // Its last run may have been cut off.
  const mayRunAgain = occasion !== 'starting' && !isByInstaller;
  if (!isGood) log(`version ${record.version} is no longer the latest`);
  else if (hasHadItsStart(record) && !mayRunAgain) log(`installer ${record.path} has had its start`);
  else return record;
  return undefined;
}

/** Its maker may have replaced a version that fails at every start under its own number. */
function isMeantFor(appVersion: string, record: PendingRecord): boolean {
  const isReplaced = record.version === appVersion && !hasHadItsStart(record);
  return isDue(record, appVersion) || (record.appVersion === appVersion && isReplaced);
}

/** Without an answer, whatever is prepared will do. */
async function askFeed(run: UpdateRun): Promise<Release | undefined> {
  try {
    return await fetchLatestRelease({ ...run, requestTimeoutMs: LOOK_LIMIT_MS });
  } catch (error) {
    run.log(messageOf(error));
    return undefined;
  }
}

function isLatest({ version, sha512 }: PendingRecord, latest: Release | undefined): boolean {
  return !latest || (version === latest.version && (sha512 ?? latest.sha512) === latest.sha512);
}

async function readSoundRecord({ files, log }: UpdateRun): Promise<PendingRecord | undefined> {
  const record = readPendingMeta(files.pending, log);
  if (!record || !existsSync(record.path)) return undefined;
  if (await isIntact(record)) return record;
  log(`installer ${record.path} has been damaged, and is forgotten`);
  removePendingMeta(files.pending, log);
  return undefined;
}

async function start(record: PendingRecord, { files, log, computer }: UpdateRun): Promise<boolean> {
  const { path, version, sha512 } = record;
  const note = (silentInstall: PendingRecord['silentInstall']) =>
    writePendingMetaAtomic(files.pending, { ...record, silentInstall }, log);
  // Before the start, since an installer may end this process at any moment.
  if (!note({ version, sha512 })) return false;
  log(`spawn installer ${path}`);
  try {
    const pid = await computer.startInstaller(path);
    ignoringFailure(() => noteStartedInstaller(files.startedInstaller, { path, startedAt: Date.now(), pid }));
    return true;
  } catch (error) {
    log('unable to start the installer', messageOf(error));
    note(record.silentInstall);
    return false;
  }
}
