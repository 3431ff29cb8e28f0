/*
 * Feeds scripted `tasklist` output to the parser: a name counts only if it is quoted at the start
 * of a line, and a comma inside it is kept.
 */
import { ScriptedPrograms } from '@corvantile/platform/system/scripted/scripted-programs';
import { expect, test } from 'vitest';
import { listSystemProcessesNames } from './system-processes';

test('each image name comes once, and lines without one are skipped', async () => {
  const programs = new ScriptedPrograms();
  programs.answer('tasklist', {
    stdout: '"b.exe","1"\r\n \r\n"a, b.exe","2"\nINFO: "x"\r\n"","3"\r\n"b.exe","4"\r\n',
  });
  expect(await listSystemProcessesNames(programs)).toEqual(['b.exe', 'a, b.exe']);
});
