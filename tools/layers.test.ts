/*
 * Two tests run the layer rules in child processes over a temporary folder and judge them by what
 * they print. One has the real compiler build a copy of the libraries with a forbidden file in it.
 * The other runs the layer check on a tiny project written for it, first clean, then with
 * violations added.
 */
import { spawnSync } from 'node:child_process';
import { cpSync, mkdirSync, symlinkSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { expect, test } from 'vitest';
import { fromRoot } from './project.ts';

test('a library that reaches up, or for Node, does not compile', () => {
  const copy = tempFolder();
  for (const part of ['libs', 'tsconfig.base.json'])
    cpSync(fromRoot(part), join(copy, part), { recursive: true });
  // A link spares copying the packages. The type counts on Windows alone, where a junction needs
  // no administrator rights.
  symlinkSync(fromRoot('node_modules'), join(copy, 'node_modules'), 'junction');
  // Each export needs a line of its own, since the expectations tell the two errors apart by line
  // number.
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

test('a folder that no project holds is refused, and an import from a higher layer however it is written', () => {
  const copy = tempFolder();
  const write = (file: string, content: string) => {
    mkdirSync(join(copy, dirname(file)), { recursive: true });
    writeFileSync(join(copy, file), content);
  };
  const check = () =>
    spawnSync(process.execPath, [fromRoot('tools/check-layers.ts')], { cwd: copy, encoding: 'utf8' });
  write('tsconfig.json', '{ "references": [{ "path": "src" }, { "path": "src/common" }] }');
  write('src/tsconfig.json', '{ "include": ["*.ts", "start"], "references": [{ "path": "common" }] }');
  write('src/common/tsconfig.json', '{ "include": ["**/*.ts"], "references": [] }');
  write('src/games.ts', `import '@corvantile/common/clock';`);
  write('src/common/clock.ts', '');
  // The downward import from games to common passes, so the failures below come from the files
  // added next.
  expect(check()).toMatchObject({ status: 0, stderr: '' });

  // The project in src includes only the *.ts files directly in it and start, so nothing covers
  // this folder.
  write('src/new-game/client/socket.ts', '');
  write('src/common/relative.ts', `export * from '../games';`);
  write('src/common/type.ts', `import type {\n  Game,\n} from '../games';`);
  write('src/common/later.ts', `export const load = () => import('../games');`);
  // Begins with the name of the lower layer, yet the path climbs out of it to games.
  write('src/common/named.ts', `import '@corvantile/common/../games';`);
  const { status, stderr } = check();
  expect(status).toBe(1);
  expect(stderr).toContain('src/new-game belongs to no layer');
  for (const name of ['relative', 'type', 'later', 'named'])
    expect(stderr.replaceAll('\\', '/')).toContain(`src/common/${name}.ts may not import src/games\n`);
});
