import { homedir } from 'node:os';
import path, { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { ProgramError } from '../../../system/programs/program-error';
import type { Programs } from '../../../system/programs/programs.types';
import type { System } from '../../../system/system.types';
import type { Outcome } from '../../outcome';

/** These programs outlive the app, and would keep its folders from being deleted if they ran in one. */
const FOR_THE_USER = { detached: true, visible: true, cwd: homedir() };
/** The user may leave the dialog open over a match. */
const DIALOG_LIMIT_MS = 60 * 60_000;
const CANCELLED_EXIT_CODE = 1;

function openerOf(platform: NodeJS.Platform): [file: string, ...args: string[]] {
  if (platform === 'win32') return ['rundll32.exe', 'url.dll,FileProtocolHandler'];
  return [platform === 'darwin' ? 'open' : 'xdg-open'];
}

export async function openExternal(
  { platform, programs, native }: System,
  url: string,
  isAsked = true,
): Promise<void> {
  if (isAsked) native.claimForeground();
  const [opener, ...args] = openerOf(platform);
  // Parsed, so that the text can be neither a switch nor a program's path.
  const program = programs.start(opener, [...args, new URL(url).href], FOR_THE_USER);
  if (await program.started) return;
  throw new Error(`unable to start ${opener}`, { cause: (await program.ended).error });
}

export async function showInFileManager(system: System, file: string): Promise<Outcome> {
  system.native.claimForeground();
  const isShown =
    system.platform === 'win32'
      ? await system.programs.start('explorer.exe', ['/select,', path.win32.normalize(file)], FOR_THE_USER)
          .started
      : await openExternal(system, pathToFileURL(path.dirname(file)).href).then(
          () => true,
          () => false,
        );
  return isShown ? 'done' : 'unsupported';
}

export function chooseFolder(
  { platform, programs }: Pick<System, 'platform' | 'programs'>,
  appFolder: string,
  initialPath = '',
): Promise<string[] | 'unsupported'> {
  return platform === 'win32'
    ? chooseWindowsFolder(programs, join(appFolder, 'folder-dialog-script.js'), initialPath)
    : chooseLinuxFolder(programs, initialPath);
}

async function chooseWindowsFolder(
  programs: Programs,
  script: string,
  initialPath: string,
): Promise<string[] | 'unsupported'> {
  let chosen = '';
  const options = { visible: true, onLine: (line: string) => (chosen = line) };
  // Windows itself opens no folder whose path has a slash.
  const initial = initialPath && path.win32.normalize(initialPath);
  const { exitCode } = await programs.startScript(script, [initial], options).ended;
  return exitCode === 0 ? (JSON.parse(chosen) as string[]) : 'unsupported';
}

async function chooseLinuxFolder(programs: Programs, initialPath: string): Promise<string[] | 'unsupported'> {
  try {
    const args = ['--file-selection', '--directory', `--filename=${initialPath}/`];
    const { stdout } = await programs.run('zenity', args, { timeoutMs: DIALOG_LIMIT_MS });
    return stdout.trim() ? [stdout.trim()] : [];
  } catch (error) {
    const isCancelled = error instanceof ProgramError && error.exitCode === CANCELLED_EXIT_CODE;
    return isCancelled ? [] : 'unsupported';
  }
}
