import { spawnSync } from 'node:child_process';

/** Installs Debian packages, through sudo for anybody but root. */
export function aptInstall(...packages: string[]): void {
  apt('update');
  apt('install', '--yes', '--no-install-recommends', ...packages);
}

/** The version that `aptInstall` would bring. */
export function aptVersion(name: string): string {
  apt('update');
  const { stdout } = spawnSync('apt-cache', ['show', '--no-all-versions', name], { encoding: 'utf8' });
  return /^Version: (.*)/m.exec(stdout)?.[1] ?? '';
}

function apt(...args: string[]): void {
  const asRoot = process.getuid?.() === 0 ? [] : ['sudo'];
  const command = [...asRoot, 'env', 'DEBIAN_FRONTEND=noninteractive', 'LC_ALL=C', 'apt-get', ...args];
  let toldOf: string | undefined;
  for (;;) {
    const { status, stderr, error } = spawnSync('env', command, {
      stdio: ['inherit', 'inherit', 'pipe'],
      encoding: 'utf8',
    });
    // apt has three locks, and an option to wait for only one of them.
    const lock = /Could not get lock .*/.exec(stderr)?.[0];
    if (!lock) {
      process.stderr.write(stderr);
      if (status === 0) return;
      throw error ?? new Error(`apt-get ${args.join(' ')} has failed`);
    }
    if (lock !== toldOf) console.log(`Waiting for another program to finish. ${lock}`);
    toldOf = lock;
    spawnSync('sleep', ['2']);
  }
}
