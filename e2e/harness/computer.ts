import { execFileSync } from 'node:child_process';
import { join } from 'node:path';
import { serveBrowser } from '@corvantile/tools/wine/serve-browser';
import { USER_NAME, WineComputer } from '@corvantile/tools/wine/wine-computer';
import type { WineScreen } from '@corvantile/tools/wine/wine-screen';

/** What a story's app runs on: this system, or a Windows under Wine. */
export interface Computer {
  readonly isWindows: boolean;
  readonly env: NodeJS.ProcessEnv;
  /** The folders that Windows calls `APPDATA` and `LOCALAPPDATA`. */
  readonly roaming: string;
  readonly local: string;
  /** The words before a program's own, to start it. */
  readonly starter: readonly string[];
  /** What the app calls a file of this system. */
  nameOf(file: string): string;
  /** Ends a process at once, by the id that the app knows it by. */
  kill(pid: number): void;
  [Symbol.dispose](): void;
}

const placesIn = (userFolder: string) => ({
  roaming: join(userFolder, 'AppData', 'Roaming'),
  local: join(userFolder, 'AppData', 'Local'),
});

/** Lays the computer out in an empty folder, or takes that of a Wine screen, which then ends with it. */
export async function openComputer(place: string | WineScreen, needsWindows: boolean): Promise<Computer> {
  if (typeof place !== 'string') return wineComputer(place.computer, place);
  const needsWine = needsWindows && process.platform !== 'win32';
  return needsWine ? wineComputer(new WineComputer(place)) : thisComputer(place);
}

/** This system, away from any screen, with an empty user folder. */
function thisComputer(root: string): Computer {
  const places = placesIn(join(root, USER_NAME));
  const { roaming, local } = places;
  const folders = { APPDATA: roaming, XDG_CONFIG_HOME: roaming, LOCALAPPDATA: local, XDG_CACHE_HOME: local };
  return {
    ...places,
    isWindows: process.platform === 'win32',
    // Without a locale the browser saves no file below a name like this user's.
    env: { ...process.env, ...folders, LC_ALL: 'C.UTF-8', DISPLAY: '', WAYLAND_DISPLAY: '' },
    starter: [],
    nameOf: (file) => file,
    kill: (pid) => void process.kill(pid, 'SIGKILL'),
    [Symbol.dispose]: () => {},
  };
}

/** A Wine computer whose programs use this system's browser. */
async function wineComputer(wine: WineComputer, owner: Disposable = wine): Promise<Computer> {
  const browser = await serveBrowser(wine);
  return {
    ...placesIn(wine.userFolder),
    isWindows: true,
    env: { ...wine.env, ...browser.env },
    starter: ['wine'],
    nameOf: (file) => wine.nameOf(file),
    kill: (pid) =>
      void execFileSync('wine', ['taskkill', '/PID', String(pid), '/F'], { env: wine.env, stdio: 'ignore' }),
    [Symbol.dispose]() {
      browser[Symbol.dispose]();
      owner[Symbol.dispose]();
    },
  };
}
