import { spawnSync } from 'node:child_process';
import { writeSync } from 'node:fs';

/** Installs Debian packages, through sudo for anybody but root. */
export function aptInstall(...packages: string[]): void {
  apt('update');
  apt('install', '--yes', '--no-install-recommends', ...packages);
}

/** The version that `aptInstall` would bring. */
export function aptVersion(name: string): string {
  const known = () => {
    const { stdout } = spawnSync('apt-cache', ['show', '--no-all-versions', name], { encoding: 'utf8' });
    return /^Version: (.*)/m.exec(stdout)?.[1] ?? '';
  };
  // This needs administrator rights, for which nobody wants to be asked at each run of the tests.
  if (!known()) apt('update');
  return known();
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
    // Nothing else of this process runs meanwhile: the test runner shows no log, and Ctrl+C ends only the pause.
    if (lock !== toldOf) writeSync(1, `Waiting for another program to finish. ${lock}\n`);
    toldOf = lock;
    if (spawnSync('sleep', ['2']).signal) throw new Error('stopped while another program was installing');
  }
}
