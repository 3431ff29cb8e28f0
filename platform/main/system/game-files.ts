import { stagedPath } from '@corvantile/corv-shared/desktop/types/staged-drives';

/**
 * Games name their files by Windows paths on every system. Keep and show such a path as it is, and ask here at the
 * moment of touching the file: `readFile(gameFiles.locate(path))`. What lies in the user's own folder begins with
 * `%LOCALAPPDATA%`.
 */
export interface GameFiles {
  locate(windowsPath: string): string;
}

export const installedGameFiles: GameFiles = {
  locate: (windowsPath) => windowsPath.replace(/^%LOCALAPPDATA%/, () => process.env.LOCALAPPDATA ?? ''),
};

/** For stand-ins and tests: the folder plays the drives, so that no installed game is ever touched. */
export function gameFilesIn(folder: string): GameFiles {
  return { locate: (windowsPath) => stagedPath(folder, windowsPath) };
}
