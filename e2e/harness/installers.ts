import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { INSTALLER_RECEIPT } from '@corvantile/stand-ins/update-feed/stand-in-installer';
import { provideWindowsProgram } from '@corvantile/tools/package/windows-program';
import { fromRoot } from '@corvantile/tools/project';
import { provideForWine } from '@corvantile/tools/wine/wine';
import type { Story } from './story';

/** Where the updater leaves them. */
export const installerFolder = (story: Story) =>
  join(story.computer.local, 'corvantile-desktop-updater', 'pending');

/** One that really installs: a program on Windows, else a script. */
export function realInstaller({ computer }: Story): Buffer {
  const main = fromRoot('e2e/programs/installer.cjs');
  if (!computer.isWindows) return Buffer.from(`#!/usr/bin/env node\n${readFileSync(main, 'utf8')}`);
  const program = provideWindowsProgram({ name: 'installer', main });
  return readFileSync(process.platform === 'win32' ? program : provideForWine(program));
}

/** A line for each start of an installer. */
export function receipt(story: Story): string {
  const file = join(installerFolder(story), INSTALLER_RECEIPT);
  return existsSync(file) ? readFileSync(file, 'utf8') : '';
}
