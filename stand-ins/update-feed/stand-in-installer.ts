/** Beside the installer; each run adds a line with the version and the arguments. */
export const INSTALLER_RECEIPT = 'installed.txt';
/** A broken installer works for as long as this file lies beside it. */
export const INSTALLER_WORK = 'at-work';

/** A shell script in an installer's place. It changes nothing, and only leaves a receipt. */
export function standInInstaller(version: string): Buffer {
  return Buffer.from(`#!/bin/sh\necho "${version} $*" >> "$(dirname "$0")/${INSTALLER_RECEIPT}"\n`);
}

/** As a virus scanner or a locked file makes them: slow, and in the end nothing is installed. */
export function brokenInstaller(version: string): Buffer {
  const work = `touch ${INSTALLER_WORK}; while [ -e ${INSTALLER_WORK} ]; do sleep 0.1; done; exit 1`;
  return Buffer.from(`${standInInstaller(version)}cd "$(dirname "$0")"; ${work}\n`);
}
