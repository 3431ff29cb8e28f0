import { gameFilesIn, installedGameFiles } from './game-files';
import { absentNativeCalls } from './native/absent-native-calls';
import { windowsNativeCalls } from './native/windows-native-calls';
import { childPrograms } from './programs/child-programs';
import { absentRegistry, createWindowsRegistry } from './registry/win-register';
import type { System } from './system.types';

/** The system that this process runs on. With `stagedDrives`, games' files are looked for in that folder. */
export function createSystem(stagedDrives?: string): System {
  const { platform } = process;
  const isWindows = platform === 'win32';
  return {
    platform,
    native: isWindows ? windowsNativeCalls : absentNativeCalls,
    registry: isWindows ? createWindowsRegistry(childPrograms) : absentRegistry,
    programs: childPrograms,
    gameFiles: stagedDrives ? gameFilesIn(stagedDrives) : installedGameFiles,
  };
}
