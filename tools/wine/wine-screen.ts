import { execFile, spawn } from 'node:child_process';
import { closeSync, mkdtempDisposableSync, openSync, readSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import type { Point, Size } from '@corvantile/framework/geometry';
import { installPrograms, installScreen, startVirtualScreen } from '../setup/virtual-screen';
import { provideWindowsNode, type WindowsNode } from './wine';
import { WineComputer } from './wine-computer';

/** Where the members lie in the head of the file that holds the screen's pixels, an X window dump. */
const DUMP = { headSize: 0, bytesPerLine: 48, colourCount: 76, colourSize: 12 };

export interface WineScreen extends Disposable {
  readonly computer: WineComputer;
  /** Runs programs that show on this screen. */
  readonly node: WindowsNode;
  /** For whatever is to end with the screen. */
  readonly folder: string;
  colourAt(point: Point): [red: number, green: number, blue: number];
  /** Moves the real pointer, presses real keys or handles windows, in xdotool's words. */
  act(...words: (string | number)[]): Promise<void>;
}

export function installWineScreen(): void {
  installScreen();
  installPrograms({ picom: 'picom', xdotool: 'xdotool' });
}

/** A Windows computer with a screen, and a compositor to blend its layered windows. */
export async function startWineScreen(size: Size): Promise<WineScreen> {
  installWineScreen();
  const { command, env: sharedEnv } = provideWindowsNode();
  using parts = new DisposableStack();
  const folder = parts.use(mkdtempDisposableSync(join(tmpdir(), 'corvantile-'))).path;
  const { display } = parts.use(await startVirtualScreen(size, ['-nocursor', '-fbdir', folder]));
  const computer = parts.use(new WineComputer(folder, display));
  const env = { ...sharedEnv, ...computer.env };
  // `xcompmgr` (1.1) leaves the picture of a layered window on the screen when all of it has become transparent.
  spawn('picom', ['--backend', 'xrender', '--config', '/dev/null'], { env, stdio: 'ignore' });

  const pixels = parts.adopt(openSync(join(folder, 'Xvfb_screen0'), 'r'), closeSync);
  const owned = parts.move();
  return {
    computer,
    node: { command, env },
    folder,
    colourAt: (point) => colourAt(pixels, point),
    async act(...words) {
      await promisify(execFile)('xdotool', words.map(String), { env });
    },
    [Symbol.dispose]: () => owned.dispose(),
  };
}

function colourAt(file: number, { x, y }: Point): [number, number, number] {
  const read = (position: number) => {
    const bytes = Buffer.alloc(4);
    readSync(file, bytes, { position });
    return bytes;
  };
  const member = (position: number) => read(position).readUInt32BE();
  const start = member(DUMP.headSize) + member(DUMP.colourCount) * DUMP.colourSize;
  const [blue = 0, green = 0, red = 0] = read(start + y * member(DUMP.bytesPerLine) + x * 4);
  return [red, green, blue];
}
