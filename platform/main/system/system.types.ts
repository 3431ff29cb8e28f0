import type { GameFiles } from './game-files';
import type { NativeCalls } from './native/native-calls.types';
import type { Programs } from './programs/programs.types';
import type { WindowsRegistry } from './registry/registry.types';

/** What the app needs of the operating system beyond files and sockets. */
export interface System {
  /** Ask this instead of `process.platform`, so that a test can stand on Windows anywhere. */
  readonly platform: NodeJS.Platform;
  readonly native: NativeCalls;
  readonly registry: WindowsRegistry;
  readonly programs: Programs;
  readonly gameFiles: GameFiles;
}
