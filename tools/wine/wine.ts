import { execFileSync, spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { readFileSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import { cachedFolder } from '../cache-folder';
import { provideWindowsPackages, windowsNodeIn } from '../package/windows-packages';
import { aptInstall, aptVersion } from '../setup/apt';

/**
 * No display, no dialog that would hold a crashed test for ever, and an old Windows: told of a newer one, Node
 * asks for a kind of keep-alive that Wine 8 lacks, and every `fetch` fails.
 */
const USER_REGISTRY = String.raw`WINE REGISTRY Version 2
[Software\\Wine]
"Version"="win81"
[Software\\Wine\\Drivers]
"Graphics"="null"
[Software\\Wine\\WineDbg]
"ShowCrashDialog"=dword:00000000
[Software\\Wine\\DllOverrides]
"schtasks.exe"="native"
`;

export interface WindowsNode {
  /** The program and the arguments before Node's own. */
  command: [string, ...string[]];
  env: NodeJS.ProcessEnv;
}

/** Installs whatever is missing of Wine, its drive, Node for Windows and the native package. */
export function provideWindowsNode(): WindowsNode {
  const packages = provideWindowsPackages();
  return {
    command: ['wine', provideForWine(windowsNodeIn(packages))],
    env: { ...wineEnv(provideWine()), NODE_PATH: packages },
  };
}

/** A copy that runs under Wine of a program with Node in it, from a folder that names its version. */
export function provideForWine(program: string): string {
  const recipe = createHash('sha256').update(program).digest('hex').slice(0, 12);
  const folder = cachedFolder(`wine-program-${recipe}`, (target) =>
    writeFileSync(join(target, basename(program)), fitForWine(readFileSync(program))),
  );
  return join(folder, basename(program));
}

/**
 * Wine 8 has `VirtualAlloc2` but cannot do what Node asks of it, which ends Node at once. Where Node doesn't find
 * that function it takes an older one, so we spoil the name by its first letter.
 */
export function fitForWine(program: Buffer): Buffer {
  const name = program.indexOf('\0VirtualAlloc2\0') + 1;
  if (name === 0) throw new Error('this Node asks for no VirtualAlloc2');
  program.write('X', name);
  return program;
}

/** The version of the Wine that is here, or else of the one that could be installed, without its gigabyte. */
export function wineVersion(): number {
  const { stdout, error } = spawnSync('wine', ['--version'], { encoding: 'utf8' });
  return parseFloat(error ? aptVersion('wine') : stdout.replace('wine-', ''));
}

/** Installs Wine if need be, and gives the folder of a booted Windows. */
export function provideWine(): string {
  installWine();
  return bootPrefix();
}

function installWine(): void {
  if (!spawnSync('wine', ['--version']).error) return;
  console.log('Installing Wine …');
  aptInstall('wine64', 'wine');
}

function bootPrefix(): string {
  return cachedFolder('wine-prefix-with-tasks', (folder) => {
    writeFileSync(join(folder, 'user.reg'), USER_REGISTRY);
    const boot = (program: string, ...args: string[]) =>
      // Not a pipe: Wine's services would hold it open long after the boot.
      execFileSync(program, args, { env: wineEnv(folder), stdio: 'ignore', timeout: 300_000 });
    boot('wineboot', '-i');
    // It ends the services, and writes the registry.
    boot('wineserver', '-k');
    boot('wineserver', '-w');
    replaceTaskPlanner(join(folder, 'drive_c/windows/system32'));
  });
}

/** Wine's own refuses every task. Its PowerShell says yes to everything and does nothing, so we take that. */
function replaceTaskPlanner(system32: string): void {
  const program = readFileSync(join(system32, 'WindowsPowerShell/v1.0/powershell.exe'));
  // By this mark Wine would know it for its own, and run what it has under the file's name.
  program.write('Not '.padEnd(16), program.indexOf('Wine builtin DLL'));
  writeFileSync(join(system32, 'schtasks.exe'), program);
}

export function wineEnv(prefix: string): NodeJS.ProcessEnv {
  return {
    ...process.env,
    WINEPREFIX: prefix,
    WINEDEBUG: '-all',
    LC_ALL: 'C.UTF-8',
    NODE_SKIP_PLATFORM_CHECK: '1',
  };
}
