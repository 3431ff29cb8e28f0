import { execFileSync } from 'node:child_process';
import { copyFileSync, mkdirSync, readFileSync, symlinkSync, writeFileSync } from 'node:fs';
import { join, win32 } from 'node:path';
import { provideWine, wineEnv } from './wine';

/** With a blank, a letter that the console's code page has, and one that it lacks. */
export const USER_NAME = 'Jörg Łuka';

/** A Windows computer with a registry, a user and programs of its own. */
export class WineComputer implements Disposable {
  readonly env: NodeJS.ProcessEnv;
  /** Where this system finds the user's folder. */
  readonly userFolder: string;
  /** Where this system finds the drive C. */
  readonly drive: string;

  /** Lays it out in an empty folder. With a `display` it draws there. */
  constructor(folder: string, display?: string) {
    const shared = provideWine();
    this.drive = join(folder, 'drive_c');
    this.userFolder = join(this.drive, 'users', USER_NAME);
    this.env = { ...wineEnv(folder), USER: USER_NAME, DISPLAY: display ?? '' };

    // The system's files are shared, which saves a boot.
    for (const name of [this.userFolder, join(folder, 'dosdevices')]) mkdirSync(name, { recursive: true });
    for (const name of ['windows', 'Program Files', 'ProgramData'])
      symlinkSync(join(shared, 'drive_c', name), join(this.drive, name));
    symlinkSync('../drive_c', join(folder, 'dosdevices', 'c:'));
    symlinkSync('/', join(folder, 'dosdevices', 'z:'));
    for (const name of ['system.reg', 'userdef.reg', '.update-timestamp'])
      copyFileSync(join(shared, name), join(folder, name));
    const registry = readFileSync(join(shared, 'user.reg'), 'utf8')
      .replace('"Graphics"="null"', display ? '"Graphics"="x11"' : '$&')
      .replaceAll(/"(TE?MP)"=".*"/g, String.raw`"$1"=str(2):"%USERPROFILE%\\AppData\\Local\\Temp"`);
    writeFileSync(join(folder, 'user.reg'), registry);
    // Its services would otherwise begin and end with each program.
    this.#server('-p60');
  }

  /** What Windows programs call a file of this system. */
  nameOf(file: string): string {
    const isOnDrive = file.startsWith(`${this.drive}/`);
    return win32.normalize(isOnDrive ? `C:${file.slice(this.drive.length)}` : `Z:${file}`);
  }

  /** What this system calls a file of the Windows programs. */
  fileOf(name: string): string {
    return name.replace(/^C:/i, this.drive).replace(/^Z:/i, '').replaceAll('\\', '/');
  }

  /** Asked to end, the server takes all programs along. Killed outright, it would leave its device hosts running. */
  [Symbol.dispose](): void {
    for (const option of ['-k', '-w']) this.#server(option);
  }

  #server(option: string): void {
    execFileSync('wineserver', [option], { env: this.env, stdio: 'ignore' });
  }
}
