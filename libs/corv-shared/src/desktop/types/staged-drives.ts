/**
 * Where a Windows path lies when a folder plays the drives: `C:\Riot Games\x` is `<folder>/C/Riot Games/x`.
 * A path without a drive lies directly in the folder, and none leads out of it.
 */
export function stagedPath(folder: string, windowsPath: string): string {
  const [, drive = '', rest = windowsPath] = /^([a-z]):(.*)$/is.exec(windowsPath) ?? [];
  const names: string[] = [];
  for (const name of rest.split(/[\\/]/)) {
    if (name === '..') names.pop();
    else if (name && name !== '.') names.push(name);
  }
  return [folder, drive.toUpperCase(), ...names].filter(Boolean).join('/');
}
