/** Beside the installer; each run adds a line with the version and the arguments. */
export const INSTALLER_RECEIPT = 'installed.txt';

/** A shell script in an installer's place. It changes nothing, and only leaves a receipt. */
export function standInInstaller(version: string): Buffer {
  return Buffer.from(`#!/bin/sh\necho "${version} $*" >> "$(dirname "$0")/${INSTALLER_RECEIPT}"\n`);
}
