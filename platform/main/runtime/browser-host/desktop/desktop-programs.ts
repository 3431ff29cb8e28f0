import path from 'node:path';
import { pathToFileURL } from 'node:url';
import { ProgramError } from '../../../system/programs/program-error';
import type { System } from '../../../system/system.types';
import type { Outcome } from '../../outcome';

/** The user may leave the dialog open over a match. */
const DIALOG_LIMIT_MS = 60 * 60_000;
const CANCELLED_EXIT_CODE = 1;

/** The first folder comes through the environment, where it cannot become part of the script. */
const WINDOWS_FOLDER_DIALOG = [
  '[Console]::OutputEncoding = [Text.Encoding]::UTF8',
  'Add-Type -AssemblyName System.Windows.Forms',
  '$dialog = New-Object Windows.Forms.FolderBrowserDialog -Property @{ SelectedPath = $env:INITIAL_FOLDER }',
  '$owner = New-Object Windows.Forms.Form -Property @{ TopMost = $true }',
  "if ($dialog.ShowDialog($owner) -eq 'OK') { $dialog.SelectedPath }",
].join('; ');

function openerOf(platform: NodeJS.Platform): [file: string, ...args: string[]] {
  if (platform === 'win32') return ['rundll32.exe', 'url.dll,FileProtocolHandler'];
  return [platform === 'darwin' ? 'open' : 'xdg-open'];
}

export async function openExternal({ platform, programs }: System, url: string): Promise<void> {
  const [opener, ...args] = openerOf(platform);
  // Parsed, so that the text can be neither a switch nor a program's path.
  const program = programs.start(opener, [...args, new URL(url).href], { detached: true });
  if (!(await program.started)) throw new Error(`unable to start ${opener}`);
}

export async function showInFileManager(system: System, file: string): Promise<Outcome> {
  const isShown =
    system.platform === 'win32'
      ? await system.programs.start('explorer.exe', ['/select,', path.win32.normalize(file)], {
          detached: true,
        }).started
      : await openExternal(system, pathToFileURL(path.dirname(file)).href).then(
          () => true,
          () => false,
        );
  return isShown ? 'done' : 'unsupported';
}

export async function chooseFolder(
  { platform, programs }: System,
  initialPath = '',
): Promise<string[] | 'unsupported'> {
  const [file, ...args]: [string, ...string[]] =
    platform === 'win32'
      ? ['powershell.exe', '-NoProfile', '-STA', '-Command', WINDOWS_FOLDER_DIALOG]
      : ['zenity', '--file-selection', '--directory', `--filename=${initialPath}/`];
  try {
    const { stdout } = await programs.run(file, args, {
      timeoutMs: DIALOG_LIMIT_MS,
      env: { INITIAL_FOLDER: initialPath },
    });
    return stdout.trim() ? [stdout.trim()] : [];
  } catch (error) {
    const isCancelled =
      platform !== 'win32' && error instanceof ProgramError && error.exitCode === CANCELLED_EXIT_CODE;
    return isCancelled ? [] : 'unsupported';
  }
}
