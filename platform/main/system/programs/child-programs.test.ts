import childProcess from 'node:child_process';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { spyOnNode } from '@corvantile/testing/spy-on-node';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { expect, onTestFinished, test, vi } from 'vitest';
import { childPrograms as programs } from './child-programs';
import type { ProgramError } from './program-error';

const NODE = process.execPath;
const limit = { timeoutMs: 20_000 };

test('a run gets its arguments untouched by any shell, and our environment with its changes', async () => {
  vi.stubEnv('KEPT', 'kept').stubEnv('DROPPED', 'dropped');
  onTestFinished(() => void vi.unstubAllEnvs());
  const args = ['two words', '"; echo $HOME & %PATH%', ''];
  const code =
    'JSON.stringify([process.argv.slice(1), process.env.KEPT, process.env.DROPPED, process.env.NEW])';
  const env = { DROPPED: undefined, NEW: 'ü' };
  const { stdout } = await programs.run(NODE, ['-p', code, ...args], { ...limit, env });
  expect(JSON.parse(stdout)).toEqual([args, 'kept', null, 'ü']);
});

test.each([
  [
    'ends badly',
    NODE,
    'console.error("no"); process.exit(3)',
    { exitCode: 3, stderr: 'no\n', timedOut: false },
  ],
  ['is missing', 'no-such-program', '', { exitCode: null, cause: { code: 'ENOENT' } }],
  ['has no valid name', 'a\0b', '', { exitCode: null, cause: { code: 'ERR_INVALID_ARG_VALUE' } }],
])('a run fails when the program %s', async (_case, file, code, failure) => {
  await expect(programs.run(file, ['-e', code], limit)).rejects.toMatchObject(failure);
});

test('a start that the system refuses once is tried again', async () => {
  spyOnNode(childProcess, 'spawn').mockImplementationOnce(() => {
    throw new Error('spawn UNKNOWN');
  });
  expect(await programs.run(NODE, ['-p', '1'], limit)).toMatchObject({ stdout: '1\n' });
});

test('the limit holds against a program that ignores signals and shares its output', async () => {
  const code = `
    process.on('SIGTERM', () => {});
    const heir = "setInterval(() => console.log('.'), 50)";
    require('child_process').spawn(process.execPath, ['-e', heir], { stdio: 'inherit' });`;
  await expect(programs.run(NODE, ['-e', code], { timeoutMs: 700 })).rejects.toMatchObject({
    timedOut: true,
  });
});

test('a program ends with its exit, though one that it has started holds its output', async () => {
  // On Windows only a detached one outlives it.
  const code = `
    const heir = require('child_process').spawn(process.execPath, ['-e', 'setInterval(() => {}, 1000)'], { detached: true, stdio: 'inherit' });
    process.stdout.write(heir.pid + '\\n', () => process.exit(3));`;
  const lines: string[] = [];
  const program = programs.start(NODE, ['-e', code], { onLine: (line) => lines.push(line) });
  const run = programs.run(NODE, ['-e', code], limit).catch((error: unknown) => error as ProgramError);
  expect([await program.ended, await run]).toMatchObject([{ exitCode: 3 }, { exitCode: 3, timedOut: false }]);
  const heirs = [lines[0], ((await run) as ProgramError).stdout].map(Number);
  for (const heir of heirs) {
    expect(programs.isRunning(heir)).toBe(true);
    process.kill(heir);
  }
});

test("a helper's output arrives in whole lines, wherever it was split", async () => {
  const script = join(tempFolder(), 'helper.cjs');
  writeFileSync(
    script,
    `const bytes = [...Buffer.from('größe\\r\\n' + process.env.CORVANTILE_RUN_AS_SCRIPT + '\\nlast')];
     const next = () => bytes.length ? process.stdout.write(Buffer.from([bytes.shift()]), () => setTimeout(next, 2)) : process.exit(4);
     process.stdin.once('data', next);`,
  );
  const lines: string[] = [];
  const helper = programs.startScript(script, [], { input: true, onLine: (line) => lines.push(line) });
  helper.write('go');
  expect(await helper.ended).toEqual({ exitCode: 4 });
  expect(lines).toEqual(['größe', '1', 'last']);
  helper.write('too late');
});

test('a start that fails says so, and throws nothing', async () => {
  const program = programs.start('no-such-program', [], { detached: true, input: true, onLine() {} });
  program.write('.');
  expect(await program.started).toBe(false);
  expect(await program.ended).toMatchObject({ error: { code: 'ENOENT' } });
});

test('a tree is killed whole', async () => {
  const code = `
    const heir = require('child_process').spawn(process.execPath, ['-e', 'setInterval(() => {}, 1000)'], { stdio: 'inherit' });
    console.log(heir.pid);`;
  const { promise: heir, resolve } = Promise.withResolvers<string>();
  const parent = programs.start(NODE, ['-e', code], { detached: true, onLine: resolve });
  const heirPid = Number(await heir);
  expect(programs.isRunning(heirPid)).toBe(true);
  programs.killTree(parent.pid!);
  await parent.ended;
  await expect.poll(() => programs.isRunning(heirPid)).toBe(false);
  expect(() => programs.killTree(parent.pid!)).not.toThrow();
});
