import { spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { aptInstall } from '@corvantile/tools/setup/apt';
import { onTestFinished } from 'vitest';

const isInstalled = (program: string) => spawnSync('which', [program]).status === 0;

export function installScreen(): void {
  if (!['Xvfb', 'openbox'].every(isInstalled)) aptInstall('xvfb', 'openbox');
}

/** A screen of the test's own with a window manager, as the environment that leads to it. */
export async function startScreen(): Promise<NodeJS.ProcessEnv> {
  const server = spawn('Xvfb', ['-displayfd', '1', '-s', '0', '-screen', '0', '1600x900x24'], {
    stdio: ['ignore', 'pipe', 'ignore'],
  });
  onTestFinished(() => void server.kill());
  const env = { DISPLAY: `:${String(await once(server.stdout, 'data')).trim()}`, CORVANTILE_HEADLESS: '' };
  // It ends with the screen.
  const manager = spawn('openbox', ['--startup', 'echo ready'], {
    env: { ...process.env, ...env },
    stdio: ['ignore', 'pipe', 'ignore'],
  });
  await once(manager.stdout, 'data');
  return env;
}
