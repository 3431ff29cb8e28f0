/*
 * Starts a virtual X screen with a window manager on it, and can install both programs where they
 * are missing. startVirtualScreen spawns them without looking for them, so on a bare machine
 * installScreen has to come first.
 */
import { spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import type { Size } from '@corvantile/framework/geometry';
import { aptInstall } from './apt';

/** From a program to the Debian package that brings it. */
export function installPrograms(packages: Record<string, string>): void {
  const isInstalled = (program: string) => spawnSync('which', [program]).status === 0;
  // One missing program is enough to install the whole list.
  if (!Object.keys(packages).every(isInstalled)) aptInstall(...Object.values(packages));
}

export function installScreen(): void {
  installPrograms({ Xvfb: 'xvfb', openbox: 'openbox' });
}

/** A screen with a window manager. Whatever shows on it ends with it. */
export async function startVirtualScreen(
  { width, height }: Size,
  serverOptions: string[] = [],
): Promise<Disposable & { display: string; pid: number }> {
  // With -displayfd 1 the server picks a free display and writes its number to stdout, so 99 and a
  // line break become :99 below.
  const options = ['-displayfd', '1', '-s', '0', '-screen', '0', `${width}x${height}x24`, ...serverOptions];
  const server = spawn('Xvfb', options, { stdio: ['ignore', 'pipe', 'ignore'] });
  const display = `:${String(await once(server.stdout, 'data')).trim()}`;
  const manager = spawn('openbox', ['--startup', 'echo ready'], {
    env: { ...process.env, DISPLAY: display },
    stdio: ['ignore', 'pipe', 'ignore'],
  });
  // Openbox runs its startup command once it is up, so its first output means that the screen is
  // managed.
  await once(manager.stdout, 'data');
  return { display, pid: server.pid!, [Symbol.dispose]: () => void server.kill() };
}
