import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { INSTALLER_RECEIPT } from '@corvantile/stand-ins/update-feed/stand-in-installer';
import type { Story } from './story';

/** Where the updater leaves them. */
export const installerFolder = (story: Story) =>
  join(story.computer.local, 'corvantile-desktop-updater', 'pending');

/** A line for each start of an installer. */
export function receipt(story: Story): string {
  const file = join(installerFolder(story), INSTALLER_RECEIPT);
  return existsSync(file) ? readFileSync(file, 'utf8') : '';
}
