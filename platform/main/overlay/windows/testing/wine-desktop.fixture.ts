import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { closeSync, existsSync, openSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { dispose } from '@corvantile/framework/disposable';
import type { Rect, Size } from '@corvantile/framework/geometry';
import { bundleForWindows, findSources } from '@corvantile/tools/wine/windows-bundles';
import { startWineScreen, type WineScreen } from '@corvantile/tools/wine/wine-screen';
import { type GameInput, installGame } from './stand-in-game.fixture';

export interface StandInProgram extends AsyncDisposable {
  /** All that it has got so far. */
  input(): GameInput[];
  /** Handles its window as the user would, in xdotool's words. */
  window(command: string, ...args: number[]): Promise<void>;
}

/** A Wine screen with our Windows scripts, and programs to lie under the overlays. */
export class WineDesktop implements Disposable {
  readonly screen: WineScreen;
  #started = 0;

  private constructor(screen: WineScreen) {
    this.screen = screen;
  }

  static async start(size: Size): Promise<WineDesktop> {
    const desktop = new WineDesktop(await startWineScreen(size));
    await bundleForWindows(findSources('platform/main/overlay/**/*.windows.fixture.ts'), desktop.scripts);
    return desktop;
  }

  get scripts(): string {
    return join(this.screen.folder, 'scripts');
  }

  /** The stand-in game under the name of any executable, without a frame. */
  run(name: string, bounds: Rect, className?: string): StandInProgram {
    const { folder, node, act } = this.screen;
    const [wine, nodePath = ''] = node.command;
    const executable = join(folder, 'programs', name);
    if (!existsSync(executable)) installGame(nodePath, executable);
    // The number keeps title and journal apart when the same executable runs twice. The search
    // below anchors the title at both ends, so `program-1` does not also find `program-10`.
    const title = `program-${++this.#started}`;
    const journal = join(folder, title);
    const output = openSync(journal, 'w');
    const args = [
      executable,
      join(this.scripts, 'game.windows.fixture.mjs'),
      JSON.stringify({ title, bounds, className }),
    ];
    const child = spawn(wine, args, { env: node.env, stdio: ['ignore', output, 'ignore'] });
    // Listens from the start, so that disposal does not wait for ever on a program that has
    // already ended.
    const ended = once(child, 'exit');
    // The child has its own copy of the descriptor, so closing this one does not cut off its
    // output.
    closeSync(output);
    return {
      // What follows the last line break is dropped. It is either empty or a line that is still
      // being written, which would not parse.
      input: () =>
        readFileSync(journal, 'utf8')
          .split('\n')
          .slice(0, -1)
          .map((line) => JSON.parse(line)),
      // `%1` is xdotool's word for the first window that the search has found.
      window: (command, ...args) => act('search', '--name', `^${title}$`, command, '%1', ...args),
      async [Symbol.asyncDispose]() {
        child.kill('SIGKILL');
        await ended;
      },
    };
  }

  [Symbol.dispose](): void {
    dispose(this.screen);
  }
}
