import { spawnSync } from 'node:child_process';
import { cpSync, mkdirSync, symlinkSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { expect, test } from 'vitest';
import { fromRoot } from './project.ts';

test('a library that reaches up, or for Node, does not compile', () => {
  const copy = tempFolder();
  for (const part of ['libs', 'tsconfig.base.json'])
    cpSync(fromRoot(part), join(copy, part), { recursive: true });
  symlinkSync(fromRoot('node_modules'), join(copy, 'node_modules'), 'junction');
  writeFileSync(
    join(copy, 'libs/framework/src/forbidden.ts'),
    `export { Platform } from '@corvantile/corv-shared/common/types/environment.types';
     export { readFile } from 'node:fs';`,
  );
  const compiler = fromRoot('node_modules/typescript/bin/tsc');
  const { stdout } = spawnSync(process.execPath, [compiler, '-b', 'libs/framework'], {
    cwd: copy,
    encoding: 'utf8',
  });
  expect(stdout).toMatch(/forbidden\.ts\(1,.*TS6307/);
  expect(stdout).toMatch(/forbidden\.ts\(2,.*node:fs/);
});

test('a new folder that no project holds is refused', () => {
  const copy = tempFolder();
  const write = (file: string, content: unknown) => writeFileSync(join(copy, file), JSON.stringify(content));
  mkdirSync(join(copy, 'src/new-game/client'), { recursive: true });
  write('tsconfig.json', { references: [{ path: 'src' }] });
  write('src/tsconfig.json', { include: ['*.ts', 'start'] });
  write('src/games.ts', '');
  const check = () =>
    spawnSync(process.execPath, [fromRoot('tools/check-layers.ts')], { cwd: copy, encoding: 'utf8' });
  expect(check()).toMatchObject({ status: 0, stderr: '' });
  write('src/new-game/client/socket.ts', '');
  expect(check()).toMatchObject({ status: 1, stderr: expect.stringContaining('src/new-game belongs') });
});
