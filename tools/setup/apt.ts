import { execFileSync } from 'node:child_process';

/** Installs Debian packages, through sudo for anybody but root. */
export function aptInstall(...packages: string[]): void {
  const asRoot = process.getuid?.() === 0 ? [] : ['sudo'];
  const apt = (...args: string[]) =>
    execFileSync('env', [...asRoot, 'env', 'DEBIAN_FRONTEND=noninteractive', 'apt-get', ...args], {
      stdio: 'inherit',
    });
  apt('update');
  apt('install', '--yes', '--no-install-recommends', ...packages);
}
