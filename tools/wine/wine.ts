import { execFileSync, spawnSync } from 'node:child_process';
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { cachedFolder } from '../cache-folder';
import { provideWindowsPackages, windowsNodeIn } from '../package/windows-packages';
import { aptInstall } from '../setup/apt';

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
`;

export interface WindowsNode {
  /** The program and the arguments before Node's own. */
  command: [string, ...string[]];
  env: NodeJS.ProcessEnv;
}

/** Installs whatever is missing of Wine, its drive, Node for Windows and the native package. */
export function provideWindowsNode(): WindowsNode {
  installWine();
  const packages = provideWindowsPackages();
  const node = cachedFolder(`wine-node-${process.version}`, (folder) =>
    writeFileSync(join(folder, 'node.exe'), fitForWine(readFileSync(windowsNodeIn(packages)))),
  );
  return {
    command: ['wine', join(node, 'node.exe')],
    env: { ...wineEnv(bootPrefix()), NODE_PATH: packages },
  };
}

/**
 * Wine 8 has `VirtualAlloc2` but cannot do what Node asks of it, which ends Node at once. Where Node doesn't find
 * that function it takes an older one, so we spoil the name by its first letter.
 */
function fitForWine(executable: Buffer): Buffer {
  const name = executable.indexOf('\0VirtualAlloc2\0') + 1;
  if (name === 0) throw new Error('this Node asks for no VirtualAlloc2');
  executable.write('X', name);
  return executable;
}

function installWine(): void {
  if (!spawnSync('wine', ['--version']).error) return;
  console.log('Installing Wine …');
  aptInstall('wine64', 'wine');
}

function bootPrefix(): string {
  return cachedFolder('wine-prefix-win81', (folder) => {
    writeFileSync(join(folder, 'user.reg'), USER_REGISTRY);
    const boot = (program: string, ...args: string[]) =>
      // Not a pipe: Wine's services would hold it open long after the boot.
      execFileSync(program, args, { env: wineEnv(folder), stdio: 'ignore', timeout: 300_000 });
    boot('wineboot', '-i');
    // It ends the services, and writes the registry.
    boot('wineserver', '-k');
    boot('wineserver', '-w');
  });
}

function wineEnv(prefix: string): NodeJS.ProcessEnv {
  return {
    ...process.env,
    WINEPREFIX: prefix,
    WINEDEBUG: '-all',
    LC_ALL: 'C.UTF-8',
    NODE_SKIP_PLATFORM_CHECK: '1',
  };
}
