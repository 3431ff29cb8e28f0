import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { gameFilesIn } from '../game-files';
import type { System } from '../system.types';
import { ScriptedNativeCalls } from './scripted-native-calls';
import { ScriptedPrograms } from './scripted-programs';
import { ScriptedRegistry } from './scripted-registry';

/**
 * The system for unit tests: a Windows on which nothing really runs.
 *
 * ```ts
 * const system = new ScriptedSystem();
 * system.programs.answer('tasklist', { stdout: '"game.exe","42"' });
 * const game = system.native.addWindow({ title: 'League of Legends (TM) Client', pid: 42 });
 * ```
 */
export class ScriptedSystem implements System {
  /** Only the name changes; the members answer as Windows does whatever it is. */
  platform: NodeJS.Platform;
  readonly native = new ScriptedNativeCalls();
  readonly registry = new ScriptedRegistry();
  readonly programs = new ScriptedPrograms();
  /** No game is installed until a test gives it drives: `system.gameFiles = gameFilesIn(tempFolder())`. */
  gameFiles = gameFilesIn(join(tmpdir(), 'corvantile-no-drives'));

  constructor(platform: NodeJS.Platform = 'win32') {
    this.platform = platform;
  }
}
