import { ProgramError } from '../programs/program-error';
import type { Programs } from '../programs/programs.types';
import type { RegistryHive, WindowsRegistry } from './registry.types';
import { readBytes, readText } from './stored-values';

const REG_TIMEOUT_MS = 10_000;
const NOT_FOUND = 1;

/** The registry through REG.EXE, and where every letter counts through its own calls. */
export function createWindowsRegistry(programs: Programs): WindowsRegistry {
  const reg = (...args: string[]) =>
    programs.run('REG', args, { timeoutMs: REG_TIMEOUT_MS, encoding: 'console' });

  return {
    async getRegistryValue(hive, key, name) {
      try {
        const { stdout } = await reg('QUERY', ...address(hive, key, name));
        return valueIn(stdout, name);
      } catch (error) {
        const isMissing = error instanceof ProgramError && error.exitCode === NOT_FOUND;
        if (isMissing && !error.timedOut) return null;
        throw error;
      }
    },
    readText,
    readBytes,
    async setRegistryValue(hive, key, name, value) {
      await reg('ADD', ...address(hive, key, name), '/t', 'REG_SZ', '/d', value, '/f');
    },
    async deleteRegistryValue(hive, key, name) {
      await reg('DELETE', ...address(hive, key, name), '/f');
    },
  };
}

/** The registry on every system but Windows. */
export const absentRegistry: WindowsRegistry = {
  getRegistryValue: async () => null,
  readText: () => null,
  readBytes: () => null,
  setRegistryValue: refuse,
  deleteRegistryValue: refuse,
};

async function refuse(): Promise<never> {
  throw new Error('The registry only exists on Windows');
}

function address(hive: RegistryHive, key: string, name: string): string[] {
  const fullKey = `${hive}\\${key.replace(/^\\/, '')}`;
  return name === '' ? [fullKey, '/ve'] : [fullKey, '/v', name];
}

function valueIn(output: string, name: string): string | null {
  // Windows translates the label of the default value, but not the name of its type.
  const mark = name === '' ? 'REG_SZ' : name;
  // The first line repeats the key, whose path may hold the name too.
  const [, ...lines] = output.trim().split('\n');
  const line = lines.find((candidate) => candidate.includes(mark));
  return line?.trim().split(/\s{2,}/)[2] || null;
}
