import type { Programs } from '@corvantile/platform/system/programs/programs.types';

const TASKLIST_LIMIT_MS = 15_000;

/** The image names of the running processes, each once. Fails when `tasklist` does. */
export async function listSystemProcessesNames(programs: Programs): Promise<string[]> {
  const { stdout } = await programs.run('tasklist', ['/fo', 'csv', '/nh'], {
    timeoutMs: TASKLIST_LIMIT_MS,
    encoding: 'console',
  });
  return [...new Set(stdout.match(/(?<=^")[^"\r\n]+(?=")/gm))];
}
