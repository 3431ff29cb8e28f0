/*
 * Works out the paths of the updater's files and folders, without touching the disk. State lies in
 * the app's roaming folder, downloaded installers in the local one, and what came with the app in
 * `resources` beside its executable.
 */
import { dirname, join } from 'node:path';
import { PENDING_FILE_NAME } from '@corvantile/installers/pending-record';
import { STARTED_INSTALLER_FILE_NAME } from '@corvantile/installers/started-installer';
import { APP_NAME, localFolder, roamingFolder } from '../common/folders';

const LAST_DOWNLOAD_FILE_NAME = 'last-download.json';
const LOCK_FILE_NAME = 'updater.lock';
/**
 * Apart from the lock above, since `installUpdate` still holds this one while it calls
 * `runUpdate`.
 */
const INSTALL_LOCK_FILE_NAME = 'install.lock';
const UPDATER_CACHE_DIR_NAME = 'corvantile-desktop-updater';

export type UpdaterFiles = ReturnType<typeof updaterFiles>;

export function updaterFiles(env: NodeJS.ProcessEnv, executable: string) {
  const userData = join(roamingFolder(env), APP_NAME);
  // With `/opt/app/run` as the executable this is `/opt/app/resources`.
  const resources = join(dirname(executable), 'resources');
  return {
    userData,
    /** The app has it open as long as it runs, and shares it with nobody. That has effect on Windows only. */
    appLock: join(userData, 'lockfile'),
    pending: join(userData, PENDING_FILE_NAME),
    startedInstaller: join(userData, STARTED_INSTALLER_FILE_NAME),
    lastDownload: join(userData, LAST_DOWNLOAD_FILE_NAME),
    lock: join(userData, LOCK_FILE_NAME),
    installLock: join(userData, INSTALL_LOCK_FILE_NAME),
    log: join(userData, 'logs', 'updater.log'),
    installers: join(localFolder(env), UPDATER_CACHE_DIR_NAME, 'pending'),
    updateConfig: join(resources, 'app-update.yml'),
    packageDescription: join(resources, 'app', 'package.json'),
  };
}
