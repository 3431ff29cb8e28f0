import { chmodSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { expect, test, vi } from 'vitest';
import { aptInstall } from './apt';

test.runIf(process.platform === 'linux')('an installation waits for whoever else installs', () => {
  const folder = tempFolder();
  const program = (name: string, script: string) => {
    writeFileSync(join(folder, name), `#!/bin/sh\n${script}`);
    chmodSync(join(folder, name), 0o755);
  };
  program('sudo', 'exec "$@"');
  program(
    'apt-get',
    `cd ${folder}
    [ -e $1 ] && echo "$@" >> done && exit
    touch $1
    echo "E: Could not get lock /lists. It is held by process 7 (updater)" >&2
    exit 100`,
  );
  vi.stubEnv('PATH', `${folder}:${process.env.PATH}`);
  const told = vi.spyOn(console, 'log').mockReturnValue();
  aptInstall('tool');
  expect(readFileSync(join(folder, 'done'), 'utf8')).toBe(
    'update\ninstall --yes --no-install-recommends tool\n',
  );
  expect(told).toHaveBeenCalledWith(expect.stringContaining('held by process 7 (updater)'));
});
