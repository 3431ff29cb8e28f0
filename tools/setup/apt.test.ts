/*
 * Runs the apt functions against shell scripts that stand in for sudo, sleep and apt's commands,
 * put at the front of the PATH. The fake apt-get notes its successful calls in a file, from which
 * the tests read what was run.
 */
import fs, { chmodSync, existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { spyOnNode } from '@corvantile/testing/spy-on-node';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { describe, expect, test, vi } from 'vitest';
import { aptInstall, aptVersion } from './apt';

/** On this system each of apt's commands has to wait once. */
function setUp({ sleep = '' } = {}) {
  const folder = tempFolder();
  const program = (name: string, script: string) => {
    writeFileSync(join(folder, name), `#!/bin/sh\n${script}`);
    chmodSync(join(folder, name), 0o755);
  };
  program('sudo', 'exec "$@"');
  program('sleep', sleep);
  program('apt-cache', 'echo "Version: 10.0~repack"');
  // The first call with a subcommand leaves a file of that name and fails with the lock message.
  // The second finds the file, adds its arguments to done and exits with 0. So update and install
  // are each tried twice.
  program(
    'apt-get',
    `cd ${folder}
    [ -e $1 ] && echo "$@" >> done && exit
    touch $1
    echo "E: Could not get lock /lists. It is held by process 7 (updater)" >&2
    exit 100`,
  );
  vi.stubEnv('PATH', `${folder}:${process.env.PATH}`);
  return { done: join(folder, 'done'), write: spyOnNode(fs, 'writeSync').mockReturnValue(0) };
}

describe.runIf(process.platform === 'linux')('the set-up with apt', () => {
  test('waits for whoever else installs, and tells of it', () => {
    const { done, write } = setUp();
    aptInstall('tool');
    expect(readFileSync(done, 'utf8')).toBe('update\ninstall --yes --no-install-recommends tool\n');
    expect(write).toHaveBeenCalledWith(1, expect.stringContaining('held by process 7 (updater)'));
  });

  test('waits no longer after Ctrl+C', () => {
    // The script ends itself with SIGINT, so spawnSync reports a signal, as for a pause cut off by
    // Ctrl+C, and aptInstall throws before a second try.
    const { done } = setUp({ sleep: 'kill -INT $$' });
    expect(() => aptInstall('tool')).toThrow('stopped');
    expect(existsSync(done)).toBe(false);
  });

  test('needs no administrator rights for a version that is known', () => {
    const { done } = setUp();
    expect([aptVersion('tool'), existsSync(done)]).toEqual(['10.0~repack', false]);
  });
});
