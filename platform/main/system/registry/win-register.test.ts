import { expect, test } from 'vitest';
import { type ProgramScript, ScriptedPrograms } from '../scripted/scripted-programs';
import { createWindowsRegistry } from './win-register';

function read(name: string, answer: ProgramScript): Promise<string | null> {
  const programs = new ScriptedPrograms();
  programs.answer('REG', answer);
  return createWindowsRegistry(programs).getRegistryValue('HKCU', '\\Software\\Path', name);
}

const listing = (line: string) => ({
  stdout: `\r\nHKEY_CURRENT_USER\\Software\\Path\r\n    ${line}\r\n\r\n`,
});

test.each([
  ['', listing('(Standard)    REG_SZ    "C:\\a b" "%1"'), '"C:\\a b" "%1"'],
  ['', listing('(Default)    REG_DWORD    0x1'), null],
  ['Path', listing('Path    REG_SZ    C:\\Games'), 'C:\\Games'],
  ['Path', listing('Path    REG_SZ    cut  here'), 'cut'],
  ['Path', listing('Path    REG_SZ    '), null],
  ['Path', { exitCode: 1 }, null],
])('the value "%s" in %j is %s', async (name, answer, value) => {
  expect(await read(name, answer)).toBe(value);
});

test.each([{ exitCode: 5 }, { timedOut: true }, { error: new Error('ENOENT') }])(
  'a tool that fails with %j is no missing value',
  (answer) => expect(read('Path', answer)).rejects.toThrow('REG'),
);
