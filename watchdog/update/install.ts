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

/** What is fetched where nothing fitting is prepared. */
const WANTED = { failing: 'other', broken: 'any' } as const;

export interface InstallRequest {
  occasion: Occasion;
  /** An installer has begun this, and not the player, or it was asked for at the last failure too: it could go on so. */
  isUnasked: boolean;
}

/**
 * The only place that starts an installer unasked. Gives the exit code. The lock stays taken until the process exits, so
 * that two quick clicks start one.
 */
export async function installUpdate(run: UpdateRun, request: InstallRequest): Promise<number> {
  const { files, log } = run;
  if (!tryAcquireLock(files.installLock, log)) log('another updater is about to install');
  // An app that starts has just looked itself, and on a slow PC each look takes seconds.
  else if (request.occasion === 'starting' || (await isFree(run, request))) {
    const record = await chooseInstaller(run, request);
    if (record && (await start(record, run, request))) return INSTALLER_AT_WORK;
  }
  return isAtWork(run) ? INSTALLER_AT_WORK : 0;
}

function isAtWork({ files, computer }: UpdateRun): boolean {
  return isInstallerAtWork(files.startedInstaller, Date.now(), computer.isRunning);
}

async function isFree(run: UpdateRun, { occasion }: InstallRequest): Promise<boolean> {
  const { log, computer } = run;
  if (isAtWork(run)) log('an installer is still at work');
  // Whatever kept it from loading was over soon, and the player has started it again.
  else if (occasion !== 'starting' && (await computer.isAppRunning())) log('the app runs after all');
  else if (computer.isGameRunning()) log('a game is running, the installer waits for a later start');
  else return true;
  return false;
}

async function chooseInstaller(run: UpdateRun, request: InstallRequest): Promise<PendingRecord | undefined> {
  const { files, log } = run;
  const { occasion, isUnasked } = request;
  const appVersion = readAppVersion(files.packageDescription, {}, log) ?? '';
  const readUsable = async () => {
    const record = await readSoundRecord(run);
    return record && (occasion === 'broken' || isMeantFor(appVersion, record)) ? record : undefined;
  };
  let record = await readUsable();
  if (!record && occasion === 'starting') return undefined;
  const latest = await askFeed(run);
  if (occasion !== 'starting' && !(record && isLatest(record, latest))) {
    await runUpdate({ ...run, wanted: WANTED[occasion], isPatient: isUnasked });
    record = await readUsable();
  }

  // A later release takes none back: a player who starts the app once between two would never get any. Of an installer
  // that was replaced under its number, only an app that works can wait for the other.
  const isTakenBack = (one: PendingRecord) =>
    isWithdrawn(one, latest) || (occasion === 'starting' && isReplaced(one, latest));
  // Its last run may have been cut off.
  const mayRunAgain = occasion !== 'starting' && !isUnasked;
  if (!record) log('no other version is prepared');
  else if (isTakenBack(record)) log(`version ${record.version} has been taken back`);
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

function isLatest(record: PendingRecord, latest: Release | undefined): boolean {
  return !latest || (record.version === latest.version && !isReplaced(record, latest));
}

function isReplaced({ version, sha512 }: PendingRecord, latest: Release | undefined): boolean {
  return version === latest?.version && (sha512 ?? latest.sha512) !== latest.sha512;
}

function isWithdrawn({ version }: PendingRecord, latest: Release | undefined): boolean {
  return latest !== undefined && compareSemver(version, latest.version) > 0;
}

async function readSoundRecord({ files, log }: UpdateRun): Promise<PendingRecord | undefined> {
  const record = readPendingMeta(files.pending, log);
  if (!record || !existsSync(record.path)) return undefined;
  if (await isIntact(record)) return record;
  log(`installer ${record.path} has been damaged, and is forgotten`);
  removePendingMeta(files.pending, log);
  return undefined;
}

async function start(record: PendingRecord, run: UpdateRun, request: InstallRequest): Promise<boolean> {
  const { files, log, computer } = run;
  const { path, version, sha512 } = record;
  const note = (change: Partial<PendingRecord>) =>
    writePendingMetaAtomic(files.pending, { ...record, ...change }, log);
  // Before the start, since an installer may end this process at any moment, and before the last look, in which the app
  // may lose its patience: its next start would wait as long.
  if (!note({ silentInstall: { version, sha512 } })) return false;
  // A download takes long enough for the player to start something.
  if (!(await isFree(run, request))) {
    note({});
    return false;
  }
  log(`spawn installer ${path}`);
  try {
    const pid = await computer.startInstaller(path);
    ignoringFailure(() => noteStartedInstaller(files.startedInstaller, { path, startedAt: Date.now(), pid }));
    return true;
  } catch (error) {
    log('unable to start the installer', messageOf(error));
    // A virus scanner may have held it for a moment. If not, each further try would keep an app that works from opening.
    if (request.occasion !== 'starting' || !record.wasRefused) note({ wasRefused: true });
    return false;
  }
}
